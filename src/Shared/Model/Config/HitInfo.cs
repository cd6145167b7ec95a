using System.Numerics;

namespace Common;

/// <summary>A skill step that hits targets: it damages or heals them and gives them statuses.</summary>
public class HitInfo : SkillTriggerInfo
{
    public HitType HitType;
    public Vector3 HitCenterOffset;
    /// <summary>Whether targets are pushed away from the centre of the hit or all in the same direction.</summary>
    public HitDirType HitDirType;
    /// <summary>Statuses that each target gets.</summary>
    public List<int> StatusList = [], ContinuedStatusList = [], BuffRateStatusList = [];
    /// <summary>
    /// Maximum number of targets and of hits per target; -1 for no limit. For area hits, only characters count as targets.
    /// </summary>
    public int MaxHitCount = -1, MaxHitPerPersion = -1;
    /// <summary>The fraction of the skill's AttackValue that this hit uses.</summary>
    public float Percent = 1;
    public bool UseGlobalDamageEffect = true, UseGlobalDamageSoundEffect = true,
        UseGlobalDamageCharacterSoundEffect = true, UseGlobalDamageAnimation = true;
    public int DamageEffectID, DamageSoundEffect, DamageCharacterSoundEffect;
    public bool ForceAdditionDamage, UseGlobalDieEffect = true, UseGlobalDieAnimation = true;
    public int DieEffectID;
    public List<string> DestroyTriggerNames = [];
    public DamageType DamageType;
    /// <summary>Whether shields can block the hit and attacks can deflect it.</summary>
    public bool CanBlockByShield = true, CanBeAttackback;
    public float ExplosiveDiePercent;
    public int SourceSkillOnHit, SourceSkillOnMiss;
}

/// <summary>A step that hits everything inside a shape.</summary>
public class HitInfoPhy : HitInfo
{
    /// <summary>The shape on the ground, relative to the caster: x is right, y is forward.</summary>
    public PhyInfo? PhyInfo;
    public SkillApplyType ApplyType;
    public bool CanApplyMe;
    public float ToggleApplyMeTime;
    public bool CanApplyAssistant, CanCrossWall = true, HitWeapon = true, HitWeaponInGround = true,
        HitWeaponArmed = true, HitCharacter = true, HitCharacterCatched = true, HitAccessory = true,
        HitAccessoryWeared = true, HitItem, HitItemInGround = true;
}

/// <summary>A step that hits once, around or in front of the caster.</summary>
public class HitInfoDefault : HitInfoPhy
{
    public HitInfoDefault() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitDefault, false);

    public float HitHeigth = 0.3f;
}

/// <summary>A step that picks up the first weapon within reach.</summary>
public class HitInfoDefaultPick : HitInfoDefault
{
    public HitInfoDefaultPick() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitDefaultPick, false);
}

public class HitInfoDefaultKillStatus : HitInfoDefault
{
    public HitInfoDefaultKillStatus() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitDefaultKillStatus, false);

    public List<int> SourceStatusList = [];
}

public class HitInfoSelf : HitInfo
{
    public HitInfoSelf() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitSelf, false);
}

/// <summary>A step that hits once at the targeted position.</summary>
public class HitInfoTargetPos : HitInfoPhy
{
    public HitInfoTargetPos() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitTargetPos, false);

    public float HitHeigth = 0.3f, FlySpeed;
    public Vector3 FlyStartPos;
}

public class HitInfoAnimation : HitInfoPhy
{
    public HitInfoAnimation() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitAnimation, false);

    public string AnimName = "";
    public float FastforwardTime;
    public Vector3 StartPos;
    public bool EndWhileHit;
    public int ExplosionSkillId;
    public bool EndSkillWhileEnd, ExplosionWhileEnd, EndByDuration, EndByAnimationTime = true, Loop,
        FixPosBySourceRotation = true;
    public float Speed = 1;
}

public class HitInfoAssistant : HitInfoPhy
{
    public HitInfoAssistant() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitAssistant, false);
}

/// <summary>A projectile that flies from StartPos to TargetPos and hits targets on its way.</summary>
public class HitInfoTrack : HitInfoPhy
{
    public HitInfoTrack() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitTrack, false);

    public Vector3 StartPos, TargetPos;
    public bool TargetUseSkillTargetPos, Raycast;
    public float Speed, Acceleration;
    public bool EndWhileHit;
    public int ExplosionSkillId, NoHitSkillId;
    public bool EndSkillWhileEnd, ExplosionWhileEnd, CanTransfer;
}

public class HitInfoTrackPenetrate : HitInfoTrack
{
    public HitInfoTrackPenetrate() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitTrackPenetrate, false);

    public float PenetrateSpeedRate = 0.4f;
    public int MaxPenetrateCount = -1;
}

/// <summary>A step that hits everything inside its shape at regular intervals.</summary>
public class HitInfoPeriod : HitInfoPhy
{
    public HitInfoPeriod() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitPeriod, false);

    public float Interval;
    public bool FollowSkillScale, RevertCollider;
}

public class HitInfoPeriodScale : HitInfoPeriod
{
    public HitInfoPeriodScale() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitPeriodScale, false);

    public PropType[] PropTypes = [];
    public int[] Values = [];
    public float MaxScaleTime;

    /// <summary>Property changes from charging. Created on first use.</summary>
    public Dictionary<PropType, int> AddPropDict => addPropDict ??=
        Pairs.ToDictionary(PropTypes[..Math.Min(PropTypes.Length, Values.Length)], Values, nameof(PropTypes));

    Dictionary<PropType, int>? addPropDict;
}

public class StInfoMoveAround : HitInfoPeriod
{
    public StInfoMoveAround() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.MoveAround, false);

    public int EntityClassId;
    public float Speed;
    public int EffectId, StayEffectId;
    public float HoldWeaponTime;
    public bool ParallelMove;
    public string ForwardTrack = "", BackTrack = "", StayTrack = "";
    public float StayTime;
}

public class HitInfoWeaponPartPeriod : HitInfoPeriod
{
    public HitInfoWeaponPartPeriod() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitWeaponPartPeriod, false);

    public float HitHeight = 0.3f;
}

public class HitInfoWeaponPart : HitInfoPhy
{
    public HitInfoWeaponPart() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitWeaponPart, false);

    public float HitHeigth = 0.3f;
    public bool EndFlyWhileHit = true;
    public int CatchedActionId, EnermyCatchedActionId;
    public float IgnoreFriendDist;
}

public class HitInfoWeaponPartStay : HitInfoPhy
{
    public HitInfoWeaponPartStay() => (TriggerType, UseDefEndLogic) = (SkillTriggerType.HitWeaponPartStay, false);

    public float HitHeigth = 0.3f;
    public bool StayOnTargetWhileHit;
    public float StayMaxLength = 5;
    public bool RestrictSourceTurn;
}

public enum HitType { Damage, Cure }

public enum HitDirType { Pos, Paral }

public enum SkillApplyType { Self, CanAttack, CanCure, Any }

public enum DamageType { None, Fire, Ice, Poison, Electric }
