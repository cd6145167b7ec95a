using System.Numerics;

namespace Common;

/// <summary>A step of a skill: it begins at a time after the cast and does one thing.</summary>
public class SkillTriggerInfo
{
    public SkillTriggerType TriggerType;
    /// <summary>Seconds after the cast, and how long the step goes on; 0 for something that happens at once.</summary>
    public float StartTime, Duration;
    public bool UseDefEndLogic = true, StartAfterActionEnd, EndOnActionEnd, DestroySkillOnEnd;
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

/// <summary>Gives the caster a status.</summary>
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

/// <summary>Moves the caster over the floor, as far as walls let him.</summary>
public class StInfoSourceMove : SkillTriggerInfo
{
    public StInfoSourceMove() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.SourceMove, false);

    public float Speed, Acceleration;
    /// <summary>Where to; zero for where he walks, or looks while he stands.</summary>
    public Vector3 Dir;
    public float MinTime;
}

/// <summary>Lets the caster leap to the place that was aimed at, or to the skill's TargetPos, over whatever lies between.</summary>
public class StInfoSourceMoveToTarget : SkillTriggerInfo
{
    public StInfoSourceMoveToTarget() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.SourceMoveToTarget, false);

    public float Time;
    /// <summary>He keeps to the floor instead.</summary>
    public bool NavMove;
    public float Speed, Acceleration;
    public MyActionType ActionType = MyActionType.SkillMove;
}

/// <summary>Casts other skills: Count at once, CastCount times.</summary>
public class StInfoSubSkill : SkillTriggerInfo
{
    public StInfoSubSkill() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.SubSkill, false);

    public int SkillId, Count = 1;
    public Vector3 Pos;
    /// <summary>The degrees over which those at once are spread.</summary>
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

    /// <summary>What charging adds to the properties. Built when first asked for.</summary>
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

/// <summary>Sends a part of the weapon out and back. Hits of the kind HitWeaponPart go along with it.</summary>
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

/// <summary>Blows a bubble, which grows while it flies.</summary>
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
