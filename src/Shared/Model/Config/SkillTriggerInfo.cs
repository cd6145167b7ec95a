using System.Numerics;

namespace Common;

/// <summary>A step of a skill, which does one thing at a set time after the cast.</summary>
public class SkillTriggerInfo
{
    public SkillTriggerType TriggerType;
    /// <summary>In seconds. StartTime counts from the cast; a Duration of 0 means that the step is instantaneous.</summary>
    public float StartTime, Duration;
    public bool UseDefEndLogic = true, StartAfterActionEnd, EndOnActionEnd, DestroySkillOnEnd;

    public SkillTriggerInfo Clone() => (SkillTriggerInfo)MemberwiseClone();
}

public class StInfoDestroyWeapon : SkillTriggerInfo
{
    public StInfoDestroyWeapon() => TriggerType = SkillTriggerType.DestroyWeapon;
}

public class StInfoAssistantAction : SkillTriggerInfo
{
    public StInfoAssistantAction() => TriggerType = SkillTriggerType.AssistantAction;

    public int ActionId;
}

/// <summary>A step that gives the caster a status.</summary>
public class StInfoSourceAction : SkillTriggerInfo
{
    public StInfoSourceAction() => TriggerType = SkillTriggerType.SourceAction;

    public int ActionId;
    public bool EndActionWhileEnd;
}

public class StInfoSourceWeaponAction : SkillTriggerInfo
{
    public StInfoSourceWeaponAction() => TriggerType = SkillTriggerType.SourceWeaponAction;

    public int ActionId;
    public bool EndActionWhileEnd;
}

/// <summary>A step that moves the caster along the ground. Walls stop it.</summary>
public class StInfoSourceMove : SkillTriggerInfo
{
    public StInfoSourceMove() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.SourceMove, false);

    public float Speed, Acceleration;
    /// <summary>Direction relative to the cast; zero for straight ahead.</summary>
    public Vector3 Dir;
    public float MinTime;
}

/// <summary>
/// A step in which the caster leaps over all obstacles to the targeted position, or to the skill's TargetPos if it isn't aimed.
/// </summary>
public class StInfoSourceMoveToTarget : SkillTriggerInfo
{
    public StInfoSourceMoveToTarget() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.SourceMoveToTarget, false);

    public float Time;
    /// <summary>Whether the caster moves along the ground instead of leaping.</summary>
    public bool NavMove;
    public float Speed, Acceleration;
    public MyActionType ActionType = MyActionType.SkillMove;
}

/// <summary>Has no fields. Only other programs use it.</summary>
public class SkillMoveInfo;

/// <summary>A step that casts another skill in CastCount rounds, with Count simultaneous casts in each.</summary>
public class StInfoSubSkill : SkillTriggerInfo
{
    public StInfoSubSkill() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.SubSkill, false);

    public int SkillId, Count = 1;
    public Vector3 Pos;
    /// <summary>The angle in degrees over which the simultaneous casts are spread.</summary>
    public float Range;
    public bool HasSkillAction;
    public int CastCount = 1;
    public float CastInterval;
    public bool DestroySubSkillOnEnd;
}

public class StInfoChargeSkill : SkillTriggerInfo
{
    public StInfoChargeSkill() => TriggerType = SkillTriggerType.ChargeSkill;

    public StepSkill[] Skill = [];
    public int MaxChargeTime;
    public Vector3 Pos;
    public PropType[] PropTypes = [];
    public int[] Values = [];

    /// <summary>Property changes from charging. Created on first use.</summary>
    public Dictionary<PropType, int> AddPropDict => addPropDict ??=
        Pairs.ToDictionary(PropTypes[..Math.Min(PropTypes.Length, Values.Length)], Values, nameof(PropTypes));

    Dictionary<PropType, int>? addPropDict;
}

public class StInfoWeaponChargeSkill : SkillTriggerInfo
{
    public StInfoWeaponChargeSkill() => TriggerType = SkillTriggerType.WeaponChargeSkill;

    public StepSkill[] Skill = [];
    public int BreakAction;
}

public class StInfoAimSkill : SkillTriggerInfo
{
    public StInfoAimSkill() => TriggerType = SkillTriggerType.AimSkill;

    public int SkillId;
    public Vector3 Pos;
    public float MinTime;
}

/// <summary>
/// A step that sends a part of the weapon out and back. The HitWeaponPart steps that follow define how it affects its targets.
/// </summary>
public class StInfoWeaponPartFly : SkillTriggerInfo
{
    public StInfoWeaponPartFly() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.WeaponPartFly, false);

    public Vector3 StartPos, TargePos;
    public float Speed;
    public bool RaycastWall, PullOwner;
    public float BackSpeed, PullSpeed;
    public string TrackName = "", BackTrackName = "", PullTrackName = "";
    public float BackDelay;
    public bool EndSkillWhileEnd;
    public int FlyEffectId, BackEffectId, BackSourceTriggerId, StayEffectId, LinkedActionId;
    public bool UseSkillTargetPos;
}

public class StInfoWeaponPartFlyTrace : StInfoWeaponPartFly
{
    public StInfoWeaponPartFlyTrace() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.WeaponPartFlyTrace, false);

    public int EnermyLinkActionId;
}

public class StInfoCountDown : SkillTriggerInfo
{
    public StInfoCountDown() => TriggerType = SkillTriggerType.CountDown;

    public int CountDown;
    public float CrazyCountRate = 0.3f;
    public int CountDownEndSkill;
}

public class StInfoCreateEntity : SkillTriggerInfo
{
    public StInfoCreateEntity() => TriggerType = SkillTriggerType.CreateEntity;

    public int EntityClassId;
    public bool OverrideLocation;
    public string RelativeEntity = "assistant";
    public Vector3 OverridePos, OverrideRot;
}

/// <summary>A step that blows a bubble, which grows in front of the caster before it flies off.</summary>
public class StInfoShootBubble : StInfoCreateEntity
{
    public StInfoShootBubble() => TriggerType = SkillTriggerType.ShootBubble;

    public Vector3 Offset;
    public float FromScale, ToScale, ScaleTime, FlyTime, Speed, Acceleration, AccelerateTime, AngleVar;
}

public class StInfoCreateMatterRegion : StInfoCreateEntity
{
    public StInfoCreateMatterRegion() => TriggerType = SkillTriggerType.CreateMatterRegion;
}

public enum SkillTriggerType
{
    HitDefault, HitAssistant, HitTrack, HitAnimation, HitTargetPos, HitWeaponPart, HitWeaponPartStay, HitSelf,
    DestroyWeapon = 20, AssistantAction, WeaponPartFly, HitPeriod, SourceAction, SubSkill, ChargeSkill, SourceMove,
    CreateEntity, ShootBubble, AimSkill, SourceMoveToTarget, WeaponChargeSkill, CreateMatterRegion, CreateGridTerrain,
    HitGridTerrain, HitGridTerrainPeriod, HitGridTerrainTargetPos, HitPeriodScale, WeaponPartFlyTrace, HitDefaultPick,
    SourceWeaponAction, HitWeaponPartPeriod, MoveAround, CountDown, HitTrackPenetrate, HitDefaultKillStatus
}
