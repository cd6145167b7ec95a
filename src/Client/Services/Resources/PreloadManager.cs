using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>What is loaded together with a character: his weapons, skills and effects.</summary>
public sealed class CharacterLoadInfo
{
    public List<int> myObjList = [], myTriggerList = [];
}

/// <summary>
/// Loads what the match will need before it is needed, so that nothing stops for it, and lets go of characters of whom nobody is left:
/// several at once, for that takes a while.
/// </summary>
public sealed class PreloadManager : Component
{
    /// <summary>So many classes may wait to be let go of.</summary>
    const int MaxPendingUnloads = 4;

    /// <summary>Seconds until what was let go of is looked for, and from one time that free memory is given back to the next.</summary>
    const float ReleaseDelaySeconds = 0.5f, MemoryReleaseIntervalSeconds = 10;

    /// <summary>
    /// What comes and goes in a match, and shall not be loaded in the frame that first shows it. The whole game has three hundred of these;
    /// which of them a match will see, nobody has to know. So many of each kind are loaded in a frame while toys gather that it takes a few
    /// milliseconds, and all are there within four seconds.
    /// </summary>
    static readonly (string Folder, int EachFrame)[] matchPrefabFolders = [("Weapon", 1), ("Item", 1), ("Other", 1), ("Trigger", 4)];

    /// <summary>Large pictures of the windows after a match. The rays shine behind toys that are chosen, too.</summary>
    const string Logo = "sprites/logo", Rays = "sprites/rays";

    /// <summary>What is loaded when the scene starts, by class.</summary>
    public List<int> myPreloadObjectList = [], myPreloadTriggerList = [], myPreloadGridTerrainList = [];

    /// <summary>Characters, and in the same order what is loaded with each.</summary>
    public List<int> myCharacterIdList = [];
    public List<CharacterLoadInfo> myCharacterLoadInfoList = [];

    public static PreloadManager? Instance { get; private set; }

    public List<int> LoadedCharacters { get; } = [];
    public List<int> ToUnloadCharacters { get; } = [];

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        JitWarmup.Start();
        // While the scene loads, nobody notices: what the windows before it took is given back.
        Texture.ReleaseLargeTextures();
        if (MeManager.MainGame is { Info.AutoSelectCharacter: false }) ResourceManager.LoadTexture(Rays)?.Preload();
        Load(myPreloadObjectList, myPreloadTriggerList);
        if (MeManager.MainGame is { } shown) GameUIManager.FindTemplate(shown);
        Run(PreloadMatchPrefabs());
        Run(ReleaseFreeMemory());
        GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        if (GameGridTerrainObjectManager.Instance is { } terrain)
        {
            foreach (var id in myPreloadGridTerrainList) terrain.GetRawObject(id);
            terrain.myPreloadEnd = true;
        }
        if (MyGame.Instance is { } scene)
        {
            // Whoever the match begins with is here already.
            scene.myCharacters.ForEach(Instance_OnCharacterAppear);
            this.Listen(scene, nameof(scene.OnCharacterAppear), Instance_OnCharacterAppear);
        }
        if (MeManager.MainGame is not { } game) return;
        this.Listen(game, nameof(game.OnBeforeAddEntity), MainGame_OnBeforeAddEntity);
        this.Listen(game, nameof(game.OnGameComplete), MainGame_OnGameComplete);
        if (game.Started) this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), MeManager_OnCharacterUpdated);
        else this.Listen(game, nameof(game.OnAfterGameStart), MainGame_OnAfterGameStart);
    }

    protected override void WhenDestroyed() => Instance = null;

    /// <summary>Loads what belongs to a character class, once in a match.</summary>
    public void LoadCharacter(int classId)
    {
        ToUnloadCharacters.Remove(classId);
        if (LoadedCharacters.Contains(classId)) return;
        LoadedCharacters.Add(classId);
        if (Find(classId) is { } info) Load(info.myObjList, info.myTriggerList);
        if (MeManager.MainCharacterEntity is { } me && me.Info.ClassId == classId) PreloadSkillIcons(me.CharacterInfo);
    }

    /// <summary>Loads what the player's buttons show. They come with the first frame of a match, which has enough to do.</summary>
    static void PreloadSkillIcons(CharacterInfo toy)
    {
        foreach (var skill in toy.SkillList)
            if (GameEntityManager.Instance.GetEntityInfo(skill) is { } info) Resources.Preload<Sprite>(info.Icon);
    }

    public void UnloadCharacter(int classId)
    {
        if (!LoadedCharacters.Contains(classId) || ToUnloadCharacters.Contains(classId)) return;
        ToUnloadCharacters.Add(classId);
        if (ToUnloadCharacters.Count > MaxPendingUnloads) Run(UnloadUnusedCharacters());
    }

    void MainGame_OnBeforeAddEntity(GameEntity entity)
    {
        if (entity.Info.EntityType == EntityType.Character) LoadCharacter(entity.Info.ClassId);
    }

    void Instance_OnCharacterAppear(CharacterEntity character)
    {
        if (character.MyCharacter is not { } shown) return;
        var classId = character.Info.ClassId;
        shown.OnDestroyEvent += _ =>
        {
            if (MyGame.Instance is not { } scene) return;
            var wasLast = !scene.myCharacters.Exists(other => other.Info.ClassId == classId);
            if (wasLast) Instance?.UnloadCharacter(classId);
        };
    }

    void MainGame_OnGameComplete(int winner)
    {
        ResourceManager.LoadTexture(Rays)?.Preload();
        ResourceManager.LoadTexture(Logo)?.Preload();
    }

    void MainGame_OnAfterGameStart() => Run(UnloadUnusedCharacterAndUIModels());
    void MeManager_OnCharacterUpdated(MyCharacter? before, MyCharacter? now) => Run(UnloadUnusedCharacterAndUIModels());

    static IEnumerator PreloadMatchPrefabs()
    {
        foreach (var (folder, eachFrame) in matchPrefabFolders)
            // Others start from those with a line before their name.
            foreach (var names in Resources.Files.List("Bundles/Prefabs/" + folder).Where(name => name[0] != '_').Chunk(eachFrame))
            {
                yield return null;
                foreach (var name in names) Templates.Find($"{folder}/{name}");
            }
        if (GameObjectManager.Instance is { } objects) objects.myPreloadEnd = true;
        if (TriggerManager.Instance is { } effects) effects.myPreloadEnd = true;
    }

    IEnumerator UnloadUnusedCharacters()
    {
        DoUnloadCharacters();
        yield return Wait.Seconds(ReleaseDelaySeconds);
        Resources.Release();
        // Beside the frames. What it finds leaves the graphics card too, such as the view of toys to choose from.
        GC.Collect(2, GCCollectionMode.Forced, blocking: false);
    }

    /// <summary>A fight leaves free room between small things all the time, and the next one would use little of it.</summary>
    static IEnumerator ReleaseFreeMemory()
    {
        while (true)
        {
            yield return Wait.Seconds(MemoryReleaseIntervalSeconds);
            DriverMemory.ReleaseFreeMemory();
        }
    }

    IEnumerator UnloadUnusedCharacterAndUIModels()
    {
        var hadChoice = WindowManager.Instance.DestroyWindow(WindowName.CHANGE_CHARACTER_PANEL);
        // Its rays and the faces of all toys take more room than what the match shows.
        if (hadChoice) Texture.ReleaseLargeTextures();
        UIModelManager.Instance?.ClearPrefab();
        ShaderEffectHelper.Instance?.CleanCache();
        return UnloadUnusedCharacters();
    }

    void DoUnloadCharacters()
    {
        foreach (var classId in ToUnloadCharacters)
        {
            LoadedCharacters.Remove(classId);
            if (Find(classId) is not { } info) continue;
            foreach (var id in info.myObjList) GameObjectManager.Instance?.RemovePrefab(id);
            foreach (var id in info.myTriggerList) TriggerManager.Instance?.RemovePrefab(id);
        }
        ToUnloadCharacters.Clear();
    }

    CharacterLoadInfo? Find(int classId) => myCharacterLoadInfoList.GetByKey(classId, myCharacterIdList);

    static void Load(List<int> objects, List<int> triggers)
    {
        foreach (var id in objects) GameObjectManager.Instance?.GetRawObject(id);
        foreach (var id in triggers) TriggerManager.Instance?.GetPrefabByTriggerID(id);
    }
}
