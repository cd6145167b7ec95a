namespace Common;

public class MonsterSpawnInfo : EntityInfo
{
    public MonsterSpawnInfo() => EntityType = EntityType.MonsterSpawn;

    public bool AutoSpawn = true;
    public float StartDelay, Interval;
    public bool AfterDie = true;
    public int Amount, BatchCount;
    public float Range, Angle;
    public bool InNav, FixWeight;
    public List<int> MonsterIds = [];
    [SameLengthAs(nameof(MonsterIds))] public List<int> Weights = [];
    public int Faction = 9999;
    public List<int> ActionList = [];
    public AIInfo? AiInfo;
}

public class WeaponSpawnInfo : EntityInfo
{
    public WeaponSpawnInfo() => EntityType = EntityType.WeaponSpawn;

    /// <summary>Seconds after which a taken weapon is replaced.</summary>
    public float Interval;
    public bool SpawnInOrder;
    public List<int> WeaponIds = [];
    [SameLengthAs(nameof(WeaponIds))] public List<int> Weights = [];
    public int ActionId;
}

public class WeaponSpawnInTypeInfo : WeaponSpawnInfo
{
    public WeaponSpawnInTypeInfo() => EntityType = EntityType.WeaponSpawnInType;

    public int Catalog;
    public string WeightPostfix = "";
}

public class WeaponSpawnCatalogInfo : EntityInfo
{
    public WeaponSpawnCatalogInfo() => EntityType = EntityType.WeaponSpawnCatalog;

    /// <summary>Seconds after which a taken weapon is replaced.</summary>
    public float Interval;
    public string WeightPostfix = "";
    public List<int> Catalogs = [];
    [SameLengthAs(nameof(Catalogs))] public List<int> Weights = [], MaxTimes = [];
    public int ActionId;
}
