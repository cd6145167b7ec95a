/*
 * Wraps the settings for the steps of a skill in components. Code that holds only a
 * MySkillTriggerInfo reads them through GetInfo, which the classes with settings override to
 * return their own instance. There are two branches: general steps derive directly from the
 * generic base, and steps that hit something derive from MyHitInfo, so that they can be found by
 * that type.
 */
using Common;

namespace Client;

public abstract class MySkillTriggerInfo<T> : MySkillTriggerInfo where T : SkillTriggerInfo, new()
{
    public T myInfo = new();

    /// <summary>
    /// Returns the live instance, not a copy, so changes made by a caller stay in this component.
    /// </summary>
    public override SkillTriggerInfo GetInfo() => myInfo;
}

public sealed class MyStInfoAimSkill : MySkillTriggerInfo<StInfoAimSkill>;
public sealed class MyStInfoAssistantAction : MySkillTriggerInfo<StInfoAssistantAction>;
public sealed class MyStInfoChargeSkill : MySkillTriggerInfo<StInfoChargeSkill>;
public sealed class MyStInfoCountDown : MySkillTriggerInfo<StInfoCountDown>;
public sealed class MyStInfoCreateEntity : MySkillTriggerInfo<StInfoCreateEntity>;
public sealed class MyStInfoCreateMatterRegion : MySkillTriggerInfo<StInfoCreateMatterRegion>;
public sealed class MyStInfoDestroyWeapon : MySkillTriggerInfo<StInfoDestroyWeapon>;
public sealed class MyStInfoShootBubble : MySkillTriggerInfo<StInfoShootBubble>;
public sealed class MyStInfoSourceAction : MySkillTriggerInfo<StInfoSourceAction>;
public sealed class MyStInfoSourceMove : MySkillTriggerInfo<StInfoSourceMove>;
public sealed class MyStInfoSourceMoveToTarget : MySkillTriggerInfo<StInfoSourceMoveToTarget>;
public sealed class MyStInfoSourceWeaponAction : MySkillTriggerInfo<StInfoSourceWeaponAction>;
public sealed class MyStInfoSubSkill : MySkillTriggerInfo<StInfoSubSkill>;
public sealed class MyStInfoWeaponChargeSkill : MySkillTriggerInfo<StInfoWeaponChargeSkill>;
public sealed class MyStInfoWeaponPartFly : MySkillTriggerInfo<StInfoWeaponPartFly>;
public sealed class MyStInfoWeaponPartFlyTrace : MySkillTriggerInfo<StInfoWeaponPartFlyTrace>;
public sealed class MyHitGridTerrainInfo : MySkillTriggerInfo<HitGridTerrainInfo>;
public sealed class MyHitGridTerrainInfoPeriod : MySkillTriggerInfo<HitGridTerrainInfoPeriod>;
public sealed class MyHitGridTerrainInfoTargetPos : MySkillTriggerInfo<HitGridTerrainInfoTargetPos>;

/// <summary>A step that hits targets.</summary>
public class MyHitInfo : MySkillTriggerInfo;

public sealed class MyHitInfoSelf : MyHitInfo
{
    public HitInfoSelf myInfo = new();

    /// <summary>
    /// The narrower return type spares callers that know this class a cast.
    /// </summary>
    public override HitInfoSelf GetInfo() => myInfo;
}

/// <summary>A step that hits everything inside a shape.</summary>
public class MyHitInfoPhy : MyHitInfo
{
    /// <summary>
    /// The shape is held apart from the settings: the GetInfo overrides below don't include it, so
    /// it has to be read from here. It can be null.
    /// </summary>
    public MyPhyInfo? myPhyInfo;
}

/// <summary>
/// Repeats the pattern of the generic base above, because a class can't derive from both that base
/// and MyHitInfoPhy.
/// </summary>
public abstract class MyHitInfoPhy<T> : MyHitInfoPhy where T : HitInfoPhy, new()
{
    public T myInfo = new();

    public override HitInfoPhy GetInfo() => myInfo;
}

public sealed class MyHitInfoAssistant : MyHitInfoPhy<HitInfoAssistant>;
public sealed class MyHitInfoDefault : MyHitInfoPhy<HitInfoDefault>;
public sealed class MyHitInfoDefaultKillStatus : MyHitInfoPhy<HitInfoDefaultKillStatus>;
public sealed class MyHitInfoDefaultPick : MyHitInfoPhy<HitInfoDefaultPick>;
public sealed class MyHitInfoPeriod : MyHitInfoPhy<HitInfoPeriod>;
public sealed class MyHitInfoPeriodScale : MyHitInfoPhy<HitInfoPeriodScale>;
public sealed class MyHitInfoTargetPos : MyHitInfoPhy<HitInfoTargetPos>;
public sealed class MyHitInfoTrack : MyHitInfoPhy<HitInfoTrack>;
public sealed class MyHitInfoTrackPenetrate : MyHitInfoPhy<HitInfoTrackPenetrate>;
public sealed class MyHitInfoWeaponPart : MyHitInfoPhy<HitInfoWeaponPart>;
public sealed class MyHitInfoWeaponPartPeriod : MyHitInfoPhy<HitInfoWeaponPartPeriod>;
public sealed class MyHitInfoWeaponPartStay : MyHitInfoPhy<HitInfoWeaponPartStay>;
/// <summary>
/// Belongs to the hit branch despite its prefix, so a search for MyHitInfo finds it too.
/// </summary>
public sealed class MyStInfoMoveAround : MyHitInfoPhy<StInfoMoveAround>;

/// <summary>
/// Derives from the non-generic base because its field is called myHitInfo. Code that looks for a
/// field called myInfo won't find one here, but GetInfo works as in the other classes.
/// </summary>
public sealed class MyHitInfoAnimation : MyHitInfoPhy
{
    public HitInfoAnimation myHitInfo = new();

    public override HitInfoAnimation GetInfo() => myHitInfo;
}
