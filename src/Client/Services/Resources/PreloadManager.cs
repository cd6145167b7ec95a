using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>The weapons, skills and effects that are loaded together with a character.</summary>
public sealed class CharacterLoadInfo
{
    public List<int> myObjList = [], myTriggerList = [];
}

/// <summary>
/// Loads what a match will need in advance, so that the game doesn't stutter later. Unloads the classes of characters that have left the
/// match in batches, because unloading takes a while.
/// </summary>
public sealed class PreloadManager : Component
{
    /// <summary>Maximum number of unused character classes before all of them are unloaded.</summary>
    const int MaxPendingUnloads = 4;

    const float ResourceReleaseDelaySeconds = 0.5f, MemoryReleaseIntervalSeconds = 10;

    /// <summary>
    /// The template folders that are loaded while the players gather, with the number of templates per frame. Otherwise, the game would
    /// stutter whenever a template first appears. All of the game's three hundred templates are loaded, whether or not the match uses them.
    /// At these rates it takes a few milliseconds per frame and less than four seconds in total.
    /// </summary>
    static readonly (string Folder, int EachFrame)[] matchPrefabFolders = [("Weapon", 1), ("Item", 1), ("Other", 1), ("Trigger", 4)];

    /// <summary>Large textures of the windows after a match. The rays are also shown behind the toys in the character selection.</summary>
    const string Logo = "sprites/logo", Rays = "sprites/rays";

    /// <summary>Ids of the classes that are loaded when the scene starts.</summary>
    public List<int> myPreloadObjectList = [], myPreloadTriggerList = [], myPreloadGridTerrainList = [];

    /// <summary>Character classes whose weapons, skills and effects are preloaded.</summary>
    public List<int> myCharacterIdList = [];

    /// <summary>What is loaded with each of these character classes, in the same order.</summary>
    public List<CharacterLoadInfo> myCharacterLoadInfoList = [];

    public static PreloadManager? Instance { get; private set; }

    public List<int> LoadedCharacters { get; } = [];
    public List<int> ToUnloadCharacters { get; } = [];

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        JitWarmup.Start();
        // Release the textures of earlier windows now, because nobody notices the delay while the scene loads.
        Texture.ReleaseLargeTextures();
        if (MeManager.MainGame is { Info.AutoSelectCharacter: false }) ResourceManager.LoadTexture(Rays)?.Preload();
        Load(myPreloadObjectList, myPreloadTriggerList);
        if (MeManager.MainGame is { } currentGame) GameUIManager.FindTemplate(currentGame);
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
            // No event is raised for characters that already exist.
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

    /// <summary>Loads everything that belongs to a character class, unless it is already loaded.</summary>
    public void LoadCharacter(int classId)
    {
        ToUnloadCharacters.Remove(classId);
        if (LoadedCharacters.Contains(classId)) return;
        LoadedCharacters.Add(classId);
        if (Find(classId) is { } info) Load(info.myObjList, info.myTriggerList);
        if (MeManager.MainCharacterEntity is { } me && me.Info.ClassId == classId) PreloadSkillIcons(me.CharacterInfo);
    }

    /// <summary>Loads the icons of the player's skill buttons, which would otherwise slow down the busy first frame of a match.</summary>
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
        if (character.MyCharacter is not { } toy) return;
        var classId = character.Info.ClassId;
        toy.OnDestroyEvent += _ =>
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
    void MeManager_OnCharacterUpdated(MyCharacter? previous, MyCharacter? current) => Run(UnloadUnusedCharacterAndUIModels());

    static IEnumerator PreloadMatchPrefabs()
    {
        foreach (var (folder, eachFrame) in matchPrefabFolders)
            // Skip templates with a leading underscore, which only serve as a base for others.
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
        yield return Wait.Seconds(ResourceReleaseDelaySeconds);
        Resources.Release();
        // This runs in the background. It also frees graphics memory, for example of the preview in the character selection.
        GC.Collect(2, GCCollectionMode.Forced, blocking: false);
    }

    /// <summary>
    /// Regularly returns free memory to the system, because combat fragments it so much that later allocations would reuse little of it.
    /// </summary>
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
        var wasSelectionOpen = WindowManager.Instance.DestroyWindow(WindowName.CHANGE_CHARACTER_PANEL);
        // Free the memory of its rays and portraits, because it is more than the match itself uses.
        if (wasSelectionOpen) Texture.ReleaseLargeTextures();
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
