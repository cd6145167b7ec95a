using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>
/// An ability of a character, a weapon or an item. Its steps define what happens and when. Positions and directions are relative to the
/// caster: x is right, z is forward.
/// </summary>
public class SkillInfo : EntityInfo
{
    public SkillInfo() => EntityType = EntityType.Skill;

    /// <summary>Returns the skill with an id, or null if the id is 0 or belongs to something else.</summary>
    public static SkillInfo? Find(int classId) => GameEntityManager.Instance.GetEntityInfo(classId) as SkillInfo;

    /// <summary>The caster's action type during the skill. The exclusion tables define whether the caster can start it.</summary>
    public MyActionType ActionType;
    public SkillType SkillType;
    public SkillAiType AiType;
    public Vector3 Pos, RotEular;
    public bool FollowSource;
    /// <summary>Whether pressing the button starts aiming and releasing it casts the skill.</summary>
    public bool NeedAim;
    public float MinAimDist, MaxAimDist, AimHitRadius;
    /// <summary>Seconds after which an aimed skill is cast automatically; 0 for no limit.</summary>
    public float MaxAimTime;
    public Vector3 TargetPos;
    public bool TargetInNav;
    /// <summary>The cast lasts ActionLength seconds. After MainActionLength seconds, other actions can interrupt it.</summary>
    public float ActionLength, MainActionLength;
    public float SkillExtLength, IntonateLength;
    /// <summary>Damage or healing before the properties of caster and target are applied.</summary>
    public int AttackValue;
    /// <summary>Cooldown in seconds before the caster's CdScale property is applied.</summary>
    public float Cd;
    public float StatusTime;
    /// <summary>Whether the cast continues for as long as the button is held.</summary>
    public bool IsSkillDown;
    /// <summary>Anger that a cast requires and consumes.</summary>
    public int CostAnger;
    public bool StopAnger;
    /// <summary>Energy that a cast requires and consumes.</summary>
    public int CostEnegy;
    public bool ScaleBySource = true, UseGlobalCharacterSoundTrigger = true, AutoAim = true;
    /// <summary>
    /// The steps, read from the files in the skill's own folder. Hits are identified by their index in this list, so a step that can't be
    /// read is kept as null.
    /// </summary>
    [JsonIgnore] public List<SkillTriggerInfo?> TriggerList = [];
    /// <summary>The indicator on the ground that shows the range.</summary>
    public int IndicateId = 7000;
    public float Scale = 1;
    /// <summary>Preferred distance to the target for robots. MaxRange also limits automatic aiming.</summary>
    public float MinRange, MaxRange = 0.3f;
    public bool RayCast;
}

public enum SkillType
{
    None, Melee, Explosion, Gun, Throw, Fist, Status, Character, WeaponPart, KongJuBox, CountDown
}

public enum SkillAiType { Default, Xuanfenzhan, Renjiandapao, Quntizhiliao, Tiaoda }
