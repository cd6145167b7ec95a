namespace Common;

/// <summary>The catalogue of entity classes. After loading it is read-only and used on all threads, even during deserialisation.</summary>
public sealed class GameEntityManager : Catalogue
{
    public const string Folder = Const.CONFIG_PATH + "Entity/";

    public static GameEntityManager Instance { get; } = new();

    public Dictionary<int, EntityInfo> EntityInfoDict { get; } = [];
    public List<int> PlayerCharacterIdList { get; } = [];
    public List<int> CharacterIdList { get; } = [];
    public List<int> WeaponIdList { get; } = [];
    /// <summary>Items, and accessories that are picked up like items.</summary>
    public List<int> ItemIdList { get; } = [];
    public List<int> SkillIdList { get; } = [];

    public EntityInfo? GetEntityInfo(int classId) => EntityInfoDict.GetValueOrDefault(classId);

    /// <summary>Creates an empty entity of a class. If the class is unknown, writes to standard error and returns null.</summary>
    public GameEntity? CreateGameEntity(int classId)
    {
        if (GetEntityInfo(classId) is not { } info)
        {
            Console.Error.WriteLine($"Unknown GameEntity ClassId: {classId}");
            return null;
        }
        if (GetEntityClass(info) is not { } type)
        {
            Console.Error.WriteLine($"Unknown GameEntity type: {info.EntityType}");
            return null;
        }
        var entity = (GameEntity)Activator.CreateInstance(type)!;
        entity.Info = info;
        return entity;
    }

    internal override void Load(ConfigFiles files)
    {
        foreach (var name in ResouceUtils.LoadLines(Folder + "entity_list.txt"))
            files.CatchProblems(Folder + name, () => Add(Read(files, name), Folder + name));
    }

    static EntityInfo Read(ConfigFiles files, string name)
    {
        var prefix = GetPrefix(name);
        if (!Enum.TryParse<EntityType>(prefix, out var kind) || GetInfoClass(kind) is not { } type || prefix != kind.ToString())
            throw new ConfigException(Folder + "entity_list.txt", 0, $"unsupported file: {name}");
        var info = files.Read<EntityInfo>(Folder + name, type);
        if (info is SkillInfo skill) skill.TriggerList = SkillTriggers.Read(files, Folder + Path.ChangeExtension(name, null) + "/");
        info.Init();
        return info;
    }

    /// <summary>
    /// Returns the configuration class that is named after an entity type, or null if the type only serves as a base for others.
    /// </summary>
    internal static Type? GetInfoClass(EntityType kind) => kind switch
    {
        EntityType.Item or EntityType.Store or EntityType.Operate => null,
        EntityType.SkillOperate => typeof(OperateSkillInfo),
        _ => typeof(EntityInfo).Assembly.GetType($"{nameof(Common)}.{kind}Info"),
    };

    /// <summary>
    /// Returns the class for entities of the record's type, which its file can change. If there is no class with that name, the entity
    /// class of the nearest base type is used. Returns null for types that only serve as a base for others.
    /// </summary>
    internal static Type? GetEntityClass(EntityInfo info)
    {
        if (info.EntityType is EntityType.Store or EntityType.Operate or EntityType.WeaponWithBullet) return null;
        var entityClass = Find(info.EntityType == EntityType.SkillOperate ? "OperateSkill" : $"{info.EntityType}");
        for (var candidate = info.GetType(); entityClass == null && candidate != typeof(EntityInfo); candidate = candidate.BaseType!)
            entityClass = Find(candidate.Name.Replace("Info", ""));
        return entityClass;

        static Type? Find(string name) => typeof(GameEntity).Assembly.GetType($"{nameof(Common)}.{name}Entity");
    }

    void Add(EntityInfo info, string file)
    {
        if (!EntityInfoDict.TryAdd(info.ClassId, info))
            throw new ConfigException(file, 0, $"ClassId {info.ClassId} is already in use.");
        switch (info)
        {
            case CharacterInfo character:
                CharacterIdList.Add(info.ClassId);
                if (character.IsPlayer) PlayerCharacterIdList.Add(info.ClassId);
                break;
            case WeaponInfo: WeaponIdList.Add(info.ClassId); break;
            case ItemInfo or AccessoryMineInfo: ItemIdList.Add(info.ClassId); break;
            case SkillInfo: SkillIdList.Add(info.ClassId); break;
        }
    }
}
