using Common;

namespace Server;

/// <summary>What one kind of step in the files of a skill does. It has no state; what goes on for longer is a <see cref="Lasting"/>.</summary>
/// <remarks>
/// 1. Aim along <c>cast.Skill.Rot</c>, the direction of the press. The toy may turn while it walks.
/// 2. Start from <c>cast.From</c>, never from the caster's place: he sees himself ahead of it.
/// 3. A step that is due after its skill was broken off isn't done, unless its file says StartAfterActionEnd.
/// 4. An action that a step starts on the caster must run beside the skill's own type: ask the table first. Leaps are SkillMove or
///    SkillFloatMove, never a Roll inside a Roll.
/// 5. A step is named by its place in the skill's list, empty places counted.
/// 6. Properties are those of <c>cast.Props</c>: the weapon's kits are in them.
/// </remarks>
abstract class SkillStep
{
    static readonly Dictionary<SkillTriggerType, SkillStep> kinds = new()
    {
        [SkillTriggerType.AimSkill] = new AimSkillStep(),
        [SkillTriggerType.ChargeSkill] = new ChargeSkillStep(),
        [SkillTriggerType.CountDown] = new CountDownStep(),
        [SkillTriggerType.CreateEntity] = new CreateEntityStep(),
        [SkillTriggerType.CreateMatterRegion] = new CreateMatterRegionStep(),
        [SkillTriggerType.HitDefault] = new HitDefaultStep(),
        [SkillTriggerType.HitDefaultPick] = new HitDefaultPickStep(),
        [SkillTriggerType.HitPeriod] = new HitPeriodStep(),
        [SkillTriggerType.HitSelf] = new HitSelfStep(),
        [SkillTriggerType.HitTargetPos] = new HitTargetPosStep(),
        [SkillTriggerType.HitTrack] = new HitTrackStep(),
        [SkillTriggerType.HitTrackPenetrate] = new HitTrackPenetrateStep(),
        [SkillTriggerType.HitGridTerrain] = new HitGridTerrainStep(),
        [SkillTriggerType.HitWeaponPart] = new HitWeaponPartStep(),
        [SkillTriggerType.HitWeaponPartPeriod] = new HitWeaponPartStep(),
        [SkillTriggerType.HitWeaponPartStay] = new HitWeaponPartStep(),
        [SkillTriggerType.ShootBubble] = new ShootBubbleStep(),
        [SkillTriggerType.SourceAction] = new SourceActionStep(),
        [SkillTriggerType.SourceMove] = new SourceMoveStep(),
        [SkillTriggerType.SourceMoveToTarget] = new SourceMoveToTargetStep(),
        [SkillTriggerType.SubSkill] = new SubSkillStep(),
        [SkillTriggerType.WeaponPartFly] = new WeaponPartFlyStep(),
    };

    /// <summary>None for a kind that the server does nothing with.</summary>
    public static SkillStep? For(SkillTriggerType type) => kinds.GetValueOrDefault(type);

    /// <summary>Whether the server can do anything of a skill.</summary>
    public static bool Knows(int skillId) =>
        GameEntityManager.Instance.GetEntityInfo(skillId) is SkillInfo skill && skill.TriggerList.Exists(step => step != null && kinds.ContainsKey(step.TriggerType));

    public abstract void Do(Cast cast, int index);
}
