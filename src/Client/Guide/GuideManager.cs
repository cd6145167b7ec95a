using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Finds what the events and behaviours of a lesson are about: objects of its scene, by their names or paths.</summary>
public sealed class GuideManager : Component
{
    readonly Dictionary<string, SceneObject> myObjectDict = [];

    /// <summary>Paths, and at the same places the names that are looked for in their stead.</summary>
    public List<string> myPaths = [], myAlias = [];

    /// <summary>For what can't be used yet.</summary>
    public Material myGrayMat = new("UI/Grey"), myGrayFontMat = new("UI/Grey");

    public static GuideManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        // A lesson that was left while it stood still leaves nothing standing still.
        Time.Scale = 1;
    }

    /// <returns>None when no active object is called so.</returns>
    public SceneObject? GetObject(string path)
    {
        path = myAlias.GetByKey(path, myPaths) ?? path;
        if (myObjectDict.TryGetValue(path, out var known) && known.IsAlive()) return known;
        var found = Scenes.Find(path);
        if (found.IsAlive()) return myObjectDict[path] = found;
        myObjectDict.Remove(path);
        return null;
    }

    /// <summary>Gives an object a name by which it is found from now on.</summary>
    public void AddObject(string name, SceneObject obj) => myObjectDict[name] = obj;

    // ---- what events and behaviours ask for

    public static SceneObject? Find(string path) => path == "" ? null : Instance?.GetObject(path);

    public static T? Find<T>(string path) where T : class => Find(path)?.Get<T>();

    /// <summary>The number of the entity that the object shows; -1 for none.</summary>
    public static int EntityId(string path) => Find<MyGameObject>(path)?.myEntity?.Id ?? -1;

    /// <summary>All characters of a class that are in the match now.</summary>
    public static CharacterEntity[] FindCharacters(int classId) =>
        [.. MeManager.MainGame?.GetEntities<CharacterEntity>().Where(character => character.Info.ClassId == classId) ?? []];

    /// <summary>The character that is nearest to the own one.</summary>
    /// <param name="live">Whether those who are knocked out don't count.</param>
    public static MyCharacter? FindNearestCharacter(bool live, out float distance)
    {
        MyCharacter? nearest = null;
        distance = float.MaxValue;
        if (MeManager.MainGame is not { } game || MeManager.MainCharacter is not { } me) return null;
        foreach (var entity in game.EntityDict.Values)
        {
            if (entity is not CharacterEntity { MyCharacter: { } other } || other == me) continue;
            if (live && other.myActionAgent.IsCurrentDie) continue;
            var away = Vector3.Distance(other.Obj.Position, me.Obj.Position);
            if (away < distance) (nearest, distance) = (other, away);
        }
        return nearest;
    }
}
