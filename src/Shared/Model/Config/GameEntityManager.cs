namespace Common;

/// <summary>
/// The catalogue of entity classes. It is filled once and then only read, on every thread, also by records that
/// are just being decoded.
/// </summary>
public sealed class GameEntityManager : Catalogue
{
    public const string Folder = Const.CONFIG_PATH + "Entity/";

    public static GameEntityManager Instance { get; } = new();

    public Dictionary<int, EntityInfo> EntityInfoDict { get; } = [];
    public List<int> PlayerCharacterIdList { get; } = [];
    public List<int> CharacterIdList { get; } = [];
    public List<int> WeaponIdList { get; } = [];
    /// <summary>The items, and the accessories that are picked up like items.</summary>
    public List<int> ItemIdList { get; } = [];
    public List<int> SkillIdList { get; } = [];

    public EntityInfo? GetEntityInfo(int classId) => EntityInfoDict.GetValueOrDefault(classId);

    /// <summary>An empty entity of a class, or none, which the standard error output tells.</summary>
    public GameEntity? CreateGameEntity(int classId)
    {
        if (GetEntityInfo(classId) is not { } info)
        {
            Console.Error.WriteLine($"Unknown GameEntity ClassId: {classId}");
            return null;
        }
        if (EntityClass(info.GetType()) is not { } type)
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
        var prefix = PrefixOf(name);
        if (!Enum.TryParse<EntityType>(prefix, out var kind) || InfoClass(kind) is not { } type || prefix != kind.ToString())
            throw new ConfigException(Folder + "entity_list.txt", 0, $"unsupported file: {name}");
        var info = files.Read<EntityInfo>(Folder + name, type);
        if (info is SkillInfo skill) skill.TriggerList = SkillTriggers.Read(files, Folder + Path.ChangeExtension(name, null) + "/");
        info.Init();
        return info;
    }

    /// <summary>The configuration class of a kind has its name, except that some kinds are only the base of others.</summary>
    internal static Type? InfoClass(EntityType kind) => kind switch
    {
        EntityType.Item or EntityType.Store or EntityType.Operate => null,
        EntityType.SkillOperate => typeof(OperateSkillInfo),
        _ => typeof(EntityInfo).Assembly.GetType($"{nameof(Common)}.{kind}Info"),
    };

    /// <summary>
    /// The class of the entities that a class of records describes. One that has nothing of its own to remember has none: its things are
    /// those of what it is based on. <see cref="WeaponWithBulletInfo"/> is only the base of others.
    /// </summary>
    internal static Type? EntityClass(Type info)
    {
        if (info == typeof(WeaponWithBulletInfo)) return null;
        Type? found = null;
        for (var like = info; found == null && like != typeof(EntityInfo); like = like.BaseType!)
            found = typeof(GameEntity).Assembly.GetType($"{nameof(Common)}.{like.Name.Replace("Info", "Entity")}");
        return found;
    }

    void Add(EntityInfo info, string file)
    {
        if (!EntityInfoDict.TryAdd(info.ClassId, info))
            throw new ConfigException(file, 0, $"The class {info.ClassId} exists already.");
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
