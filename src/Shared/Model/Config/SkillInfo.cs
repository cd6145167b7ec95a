using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>
/// Something that a character, a weapon or an item can do. What happens when stands in its steps. Places and directions
/// are seen by the caster: x to his right, z ahead.
/// </summary>
public class SkillInfo : EntityInfo
{
    public SkillInfo() => EntityType = EntityType.Skill;

    /// <summary>The skill of a number; none for 0 and for whatever else has it.</summary>
    public static SkillInfo? Find(int classId) => GameEntityManager.Instance.GetEntityInfo(classId) as SkillInfo;

    /// <summary>What the caster does meanwhile; the rules of his actions decide whether he may.</summary>
    public MyActionType ActionType;
    public SkillType SkillType;
    public SkillAiType AiType;
    public Vector3 Pos, RotEular;
    public bool FollowSource;
    /// <summary>Pressing the button starts to aim, letting it go casts.</summary>
    public bool NeedAim;
    public float MinAimDist, MaxAimDist, AimHitRadius;
    /// <summary>Above 0: seconds after which aiming ends by itself.</summary>
    public float MaxAimTime;
    public Vector3 TargetPos;
    public bool TargetInNav;
    /// <summary>Seconds that the cast takes, and how many of them pass before other actions may end it.</summary>
    public float ActionLength, MainActionLength;
    public float SkillExtLength, IntonateLength;
    /// <summary>Damage or healing, before the properties of both sides.</summary>
    public int AttackValue;
    /// <summary>Seconds until the next cast, before the property CdScale of the caster.</summary>
    public float Cd;
    public float StatusTime;
    /// <summary>The cast lasts while the button is held.</summary>
    public bool IsSkillDown;
    /// <summary>Anger that a cast needs and takes.</summary>
    public int CostAnger;
    public bool StopAnger;
    /// <summary>Energy that a cast needs and takes.</summary>
    public int CostEnegy;
    public bool ScaleBySource = true, UseGlobalCharacterSoundTrigger = true, AutoAim = true;
    /// <summary>
    /// The steps, read from the files in the skill's own folder. Hits are named by their place in this list, so one
    /// that cannot be read leaves its place empty.
    /// </summary>
    [JsonIgnore] public List<SkillTriggerInfo?> TriggerList = [];
    /// <summary>The mark on the floor that shows the reach.</summary>
    public int IndicateId = 7000;
    public float Scale = 1;
    /// <summary>How far away a target should be, for computer players.</summary>
    public float MinRange, MaxRange = 0.3f;
    public bool RayCast;
}

public enum SkillType
{
    None, Melee, Explosion, Gun, Throw, Fist, Status, Character, WeaponPart, KongJuBox, CountDown
}

public enum SkillAiType { Default, Xuanfenzhan, Renjiandapao, Quntizhiliao, Tiaoda }
