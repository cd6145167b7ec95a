using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Creates the objects that show the entities of a match, each from the template of its class, and removes them again. Implements the
/// interface through which the shared model accesses these objects.
/// </summary>
public sealed class GameObjectManager : Component, IWorld
{
    public const string CHARACTER_PATH = "Bundles/Prefabs/Character/{0}",
        WEAPON_PATH = "Bundles/Prefabs/Weapon/{0}",
        ITEM_PATH = "Bundles/Prefabs/Item/{0}",
        SKILL_PATH = "Bundles/Prefabs/Skill/{0}/_skill",
        COMMON_SKILL_PATH = "Bundles/Prefabs/Skill/_skill",
        COMMON_SPAWN_PATH = "Bundles/Prefabs/MonsterSpawn/_spawn",
        GRASS_PATH = "Bundles/Prefabs/Grass/{0}",
        MONSER_SPAWN_PATH = "Bundles/Prefabs/MonsterSpawn/{0}",
        FALL_REGION_PATH = "Bundles/Prefabs/Region/{0}",
        PORTAL_PATH = "Bundles/Prefabs/Portal/{0}",
        WEAPON_SPAWN_PATH = "Bundles/Prefabs/WeaponSpawn/{0}",
        ACCESSORY_PATH = "Bundles/Prefabs/Accessory/{0}",
        STORE_PATH = "Bundles/Prefabs/Store/{0}",
        OTHER_PATH = "Bundles/Prefabs/Other/{0}",
        REGION_PATH = "Bundles/Prefabs/Region/{0}",
        MATTER_REGION_PATH = "Bundles/Prefabs/MatterRegion/{0}",
        OPERATE_PATH = "Bundles/Prefabs/Operate/{0}",
        FIXTURE_PATH = "Bundles/Prefabs/Fixture/{0}";

    /// <summary>The templates by class; null for a class whose template can't be loaded.</summary>
    readonly Dictionary<int, SceneObject?> myObjectPrefabMap = [];

    /// <summary>The objects by the ids of their entities, in the order in which they were created.</summary>
    readonly OrderedDictionary<int, MyGameObject> objects = [];

    public static GameObjectManager? Instance { get; private set; }

    public event Action<MyGameObject>? OnObjectCreated;

    /// <summary>Raised before the object is destroyed.</summary>
    public event Action<MyGameObject>? OnObjectRemoved;

    /// <summary>The ids of the entities that have an object.</summary>
    public OrderedDictionary<int, MyGameObject>.KeyCollection myIdList => objects.Keys;

    /// <summary>The objects of these entities, in the same order.</summary>
    public OrderedDictionary<int, MyGameObject>.ValueCollection myObjectList => objects.Values;

    /// <summary>Whether the templates for the match have been loaded.</summary>
    public bool myPreloadEnd { get; set; }

    protected override void WhenCreated()
    {
        Instance = this;
        Host.Current.World = this;
    }

    protected override void WhenDestroyed()
    {
        if (Host.Current.World == this) Host.Current.World = null;
        if (Instance == this) Instance = null;
    }

    public MyGameObject? GetObject(int id) => objects.GetValueOrDefault(id);

    /// <summary>Returns the object of an entity, or null if there is none of this type.</summary>
    public T? Find<T>(int id) where T : class => GetObject(id) as T;

    /// <summary>
    /// Creates the object of an entity at the entity's position. Returns null if the class has no template. The entity must not have an
    /// object yet.
    /// </summary>
    public MyGameObject? InstantiateGameObject(GameEntity entity)
    {
        if (InstantiteModel(entity.Info.ClassId, entity.Pos, entity.Rot) is not { } copy) return null;
        if (copy.Get<MyGameObject>() is not { } obj)
        {
            copy.Destroy();
            throw new InvalidOperationException(
                $"{copy.TemplatePath} can't show an entity: its root has no {nameof(MyGameObject)}.");
        }
        (obj.myEntity, entity.WorldObject) = (entity, obj);
        objects.Add(entity.Id, obj);
        obj.DoStart();
        OnObjectCreated?.Invoke(obj);
        return obj;
    }

    /// <summary>Instantiates the template of a class without an entity. Returns null if the class has no template.</summary>
    public SceneObject? InstantiteModel(int classId, Vector3 pos, Quaternion rot) =>
        GetRawObject(classId)?.Copy(prepare: copy => (copy.Position, copy.Rotation) = (pos, rot));

    public void DestroyGameObject(int id, bool immediate)
    {
        if (!objects.Remove(id, out var obj)) throw new InvalidOperationException($"The entity {id} has no object.");
        OnObjectRemoved?.Invoke(obj);
        obj.DoRemove(immediate);
    }

    /// <summary>Updates all actions to the time of a server message, before the message is processed.</summary>
    public void AdvanceTo(long time)
    {
        for (var i = 0; i < objects.Count; i++)
            if (objects.GetAt(i).Value is IActionAgentObject obj) obj.GetActionAgent().AdvanceTo(time);
    }

    public void RemoveGameObject(int id, bool immediate) => DestroyGameObject(id, immediate);

    // ---- templates

    public SceneObject? GetRawObject(int classID)
    {
        if (myObjectPrefabMap.TryGetValue(classID, out var cached)) return cached;
        if (GameEntityManager.Instance.GetEntityInfo(classID) is not { } info) return null;
        var path = GetTemplatePath(info);
        if (path == "") LogUtils.Error($"Un supported entityType: {info.EntityType}");
        var template = path == "" ? null : Templates.Find(string.Format(path, classID));
        if (path == SKILL_PATH) template ??= Templates.Find(COMMON_SKILL_PATH);
        if (path == MONSER_SPAWN_PATH) template ??= Templates.Find(COMMON_SPAWN_PATH);
        if (template == null) LogUtils.Error($"load object failed!!!{classID}");
        return myObjectPrefabMap[classID] = template;
    }

    /// <summary>Removes a template from the cache. It is loaded again when it is needed.</summary>
    public void RemovePrefab(int classId) => myObjectPrefabMap.Remove(classId);

    /// <summary>Returns the path of a class's template, in which {0} is the class id, or "" if such entities can't be shown.</summary>
    internal static string GetTemplatePath(EntityInfo info) => info switch
    {
        CharacterInfo => CHARACTER_PATH,
        SkillInfo => SKILL_PATH,
        WeaponInfo => WEAPON_PATH,
        ItemInfo => ITEM_PATH,
        AccessoryInfo => ACCESSORY_PATH,
        GrassInfo => GRASS_PATH,
        MonsterSpawnInfo => MONSER_SPAWN_PATH,
        WeaponSpawnInfo or WeaponSpawnCatalogInfo => WEAPON_SPAWN_PATH,
        FallRegionInfo => FALL_REGION_PATH,
        C4RegionInfo or ReduceRegionInfo or DriftingRegionInfo or GarbageInfo => REGION_PATH,
        MatterRegionInfo => MATTER_REGION_PATH,
        PortalInfo => PORTAL_PATH,
        StoreInfo => STORE_PATH,
        OperateInfo => OPERATE_PATH,
        FixtureInfo => FIXTURE_PATH,
        BubbleInfo or ExitInfo or PatrolSkillInfo or PlaneInfo or BallInfo or ActionBattleInfo => OTHER_PATH,
        _ => "",
    };

    // ---- interface for the shared model

    IEnumerable<int> IWorld.ObjectIds => myIdList;
    IWorldObject? IWorld.GetObject(int entityId) => GetObject(entityId);
    IWorldObject? IWorld.InstantiateGameObject(GameEntity entity) => InstantiateGameObject(entity);
    void IWorld.LoadCharacter(int classId)
    {
        PreloadManager.Instance?.LoadCharacter(classId);
        GetRawObject(classId);
    }

    CharacterEntity? IWorld.MainCharacterEntity => MeManager.MainCharacterEntity;
    CharacterEntity? IWorld.MainObserveCharacterEntity => MeManager.MainObserveCharacterEntity;
    int IWorld.Faction => MeManager.Faction;

    ITerrainObject? IWorld.InstantiateGridTerrainObject(int grid, int classId) =>
        GameGridTerrainObjectManager.Instance?.InstantiateGridTerrainObject(grid, classId);

    void IWorld.DestroyGridTerrainObject(int grid) => GameGridTerrainObjectManager.Instance?.DestroyGridTerrainObject(grid);

    void IWorld.GameComplete(GameResult result)
    {
        foreach (var obj in myObjectList)
            if (obj is MyCharacter character) character.myMoveAgent.Halt();
        GameCompleteManager.Instance.SetResult(result);
        AwardManager.Instance.AwardOnGameComplete(result.AwardDict);
        if (MeManager.MainGame is { Info.NormalGame: true })
            MeManager.MainPlayer?.SelectCharacter(result.MeCharacter.CharacterInfo.ClassId);
    }
}
