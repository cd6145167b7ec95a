using System.Text.Json.Serialization;

namespace Common;

public class AccessoryInfo : EntityInfo
{
    public AccessoryInfo() => EntityType = EntityType.Accessory;

    public PhyInfo? PhyInfo;
    public float PutdownRange = 2;
    public List<PropType>? PropKeys;
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];

    public override void Init() => PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
}

public class AccessoryBulletInfo : AccessoryInfo
{
    public AccessoryBulletInfo() => EntityType = EntityType.AccessoryBullet;

    public int Count;
}

public class AccessoryC4Info : AccessoryInfo
{
    public AccessoryC4Info() => EntityType = EntityType.AccessoryC4;

    public PhyInfo? DisposePhyInfo;
    public int ExplosionSkillID;
    /// <summary>Seconds until the placed bomb explodes, for the countdown on clients. Must equal the ExplodeTime of the mode.</summary>
    public int ExplosionTime = 40;
}

public class AccessoryC4ToolInfo : AccessoryInfo
{
    public AccessoryC4ToolInfo() => EntityType = EntityType.AccessoryC4Tool;
}

public class AccessoryMineInfo : AccessoryInfo
{
    public AccessoryMineInfo() => EntityType = EntityType.AccessoryMine;
}

public class AccessoryActionListInfo : AccessoryInfo
{
    public AccessoryActionListInfo() => EntityType = EntityType.AccessoryActionList;

    public List<int> ActionIds = [];
}
