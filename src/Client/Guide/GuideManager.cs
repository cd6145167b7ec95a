using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Finds the scene objects that the events and behaviours of a tutorial refer to, by name or path.</summary>
public sealed class GuideManager : Component
{
    readonly Dictionary<string, SceneObject> myObjectDict = [];

    /// <summary>A path in <see cref="myPaths"/> is looked up under the name at the same index in <see cref="myAlias"/>.</summary>
    public List<string> myPaths = [], myAlias = [];

    /// <summary>Materials for disabled UI elements.</summary>
    public Material myGrayMat = new("UI/Grey"), myGrayFontMat = new("UI/Grey");

    public static GuideManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        // Resume time, because the player may leave the tutorial while it is paused.
        Time.Scale = 1;
    }

    /// <returns>The object, or null if no active object has that name.</returns>
    public SceneObject? GetObject(string path)
    {
        path = myAlias.GetByKey(path, myPaths) ?? path;
        if (myObjectDict.TryGetValue(path, out var knownObject) && knownObject.IsAlive()) return knownObject;
        var foundObject = Scenes.Find(path);
        if (foundObject.IsAlive()) return myObjectDict[path] = foundObject;
        myObjectDict.Remove(path);
        return null;
    }

    /// <summary>Registers an object under a name for later lookups.</summary>
    public void AddObject(string name, SceneObject obj) => myObjectDict[name] = obj;

    // ---- lookups for events and behaviours

    public static SceneObject? Find(string path) => path == "" ? null : Instance?.GetObject(path);

    public static T? Find<T>(string path) where T : class => Find(path)?.Get<T>();

    /// <summary>Returns the id of the entity at a path, or -1 if there is none.</summary>
    public static int GetEntityId(string path) => Find<MyGameObject>(path)?.myEntity?.Id ?? -1;

    /// <summary>Returns all characters of a class that are in the match now.</summary>
    public static CharacterEntity[] FindCharacters(int classId) =>
        [.. MeManager.MainGame?.GetEntities<CharacterEntity>().Where(character => character.Info.ClassId == classId) ?? []];

    /// <summary>Returns the character nearest to the player's own, or null if there is none.</summary>
    /// <param name="ignoreKnockedOut">Whether to ignore characters that are knocked out.</param>
    public static MyCharacter? FindNearestCharacter(bool ignoreKnockedOut, out float distance)
    {
        MyCharacter? nearest = null;
        distance = float.MaxValue;
        if (MeManager.MainGame is not { } game || MeManager.MainCharacter is not { } me) return null;
        foreach (var entity in game.EntityDict.Values)
        {
            if (entity is not CharacterEntity { MyCharacter: { } other } || other == me) continue;
            if (ignoreKnockedOut && other.myActionAgent.IsCurrentDie) continue;
            var candidateDistance = Vector3.Distance(other.Obj.Position, me.Obj.Position);
            if (candidateDistance < distance) (nearest, distance) = (other, candidateDistance);
        }
        return nearest;
    }
}
