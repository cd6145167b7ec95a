using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

public class FixtureInfo : EntityInfo
{
    public FixtureInfo() => EntityType = EntityType.Fixture;

    public List<PropType> BattlePropKeys = [];
    [SameLengthAs(nameof(BattlePropKeys))] public List<int> BattlePropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> BattlePropDict = [];
    public PhyInfo? PhyRtBodyInfo;

    public override void Init() =>
        BattlePropDict = Pairs.ToDictionary(BattlePropKeys, BattlePropValues, nameof(BattlePropKeys));
}

public class FixtureBlockInfo : FixtureInfo
{
    public FixtureBlockInfo() => EntityType = EntityType.FixtureBlock;

    /// <summary>
    /// The navigation area that the fixture blocks, 0 to 31. This game ignores it and uses the area in <see cref="FixtureBlockSpawnInfo"/>.
    /// </summary>
    public int NavMask;
}

public class FixtureSkillInfo : FixtureInfo
{
    public FixtureSkillInfo() => EntityType = EntityType.FixtureSkill;

    public int SkillId;
    public float DestroyDelayTime;
    public Vector3[] SupportDir = [];
}

public class OperateInfo : EntityInfo
{
    public OperateInfo() => EntityType = EntityType.Operate;

    public PhyInfo? PhyInfo;
    /// <summary>The faction that can use the device; -1 for all.</summary>
    public int Faction = -1;
}

public class OperateSkillInfo : OperateInfo
{
    public OperateSkillInfo() => EntityType = EntityType.SkillOperate;

    public int SkillId;
}
