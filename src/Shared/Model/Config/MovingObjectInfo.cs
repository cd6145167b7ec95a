using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

public class PatrolSkillInfo : EntityInfo
{
    public PatrolSkillInfo() => EntityType = EntityType.PatrolSkill;

    public PhyInfo? AttackPhyInfo, RtBodyPhyInfo, RushPhyInfo;
    public int SkillId;
    public float Speed, RushSpeed;
    public int MaxHp;
    public float DieTime;
    public PartolType LoopType;
    public bool DestroyWhileEnd;
    public string AnimationTrackName = "";
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];

    public override void Init() => PropDict = new() { [PropType.MaxHp] = MaxHp };

    /// <summary>How the object follows its path: once, in a loop, or back and forth.</summary>
    public enum PartolType { Once, Loop, Pingpong }
}

public class PlaneInfo : EntityInfo
{
    public PlaneInfo() => EntityType = EntityType.Plane;

    public Vector3 Center;
    public float MaxOffset, Radius, Speed;
    public int RideAction, DropAction;
    public float DropRadius;
}

public class BallInfo : EntityInfo
{
    public BallInfo() => EntityType = EntityType.Ball;

    public float Speed, Length;
    public int SkillID;
    public List<PropType> BattlePropKeys = [];
    [SameLengthAs(nameof(BattlePropKeys))] public List<int> BattlePropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> BattlePropDict = [];
    public string TrackName = "";
    public float AnimSpeed = 0.25f;
    public PhyCircleInfo? PhyRtBodyInfo;

    public override void Init() =>
        BattlePropDict = Pairs.ToDictionary(BattlePropKeys, BattlePropValues, nameof(BattlePropKeys));
}

public class GarbageInfo : EntityInfo
{
    public GarbageInfo() => EntityType = EntityType.Garbage;

    public float DestroyDelay;
    public PhyInfo? PhyInfo;
}

public class ActionBattleInfo : EntityInfo
{
    public ActionBattleInfo() => EntityType = EntityType.ActionBattle;

    public PhyInfo? RtBodyPhyInfo;
    public List<PropType>? PropKeys;
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];

    public override void Init() => PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
}

public class SweepRobotInfo : ActionBattleInfo
{
    public SweepRobotInfo() => EntityType = EntityType.SweepRobot;

    public string AnimationTrackName = "";
    public float Speed, HitSpeed;
    public int SkillId, DieAction;
}
