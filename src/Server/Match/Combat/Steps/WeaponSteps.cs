using Common;

namespace Server;

/// <summary>Applies a hit to the caster.</summary>
sealed class HitSelfStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        if (cast.Caster is { } caster) cast.Match.Damage.ApplyHit(cast, index, caster, cast.Dir);
    }
}

sealed class ShootBubbleStep : SkillStep
{
    public override void Execute(SkillCast cast, int index) => cast.Match.Skills.Run(new FlyingBubble(cast, index));
}

/// <summary>Launches a part of the weapon.</summary>
sealed class WeaponPartFlyStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        if (cast.Weapon == null || cast.Caster?.Weapon != cast.Weapon.Id) return;
        cast.LaunchedPart = new FlyingWeaponPart(cast, index);
        cast.Match.Skills.Run(cast.LaunchedPart);
    }
}

/// <summary>Defines what a flying part of a weapon does to the targets it meets. Must follow the step that launches the part.</summary>
class HitWeaponPartStep : SkillStep
{
    public override void Execute(SkillCast cast, int index) => cast.LaunchedPart?.AddHitStep(index);
}

sealed class HitWeaponPartPeriodStep : HitWeaponPartStep;
sealed class HitWeaponPartStayStep : HitWeaponPartStep;

/// <summary>
/// Defines which skill follows when a hold-to-use skill ends. <see cref="Buttons"/> looks it up when the button is released.
/// </summary>
sealed class ChargeSkillStep : SkillStep
{
    public override void Execute(SkillCast cast, int index) { }

    /// <summary>Returns the skill that follows after holding the button for a number of seconds; 0 for none.</summary>
    public static int GetChargedSkill(SkillInfo held, float seconds)
    {
        var skills = held.TriggerList.OfType<StInfoChargeSkill>().SelectMany(charge => charge.Skill);
        return skills.Where(skill => skill.Time <= seconds).MaxBy(skill => skill.Time)?.Skill ?? 0;
    }
}

/// <summary>Makes the caster aim if the button is still held.</summary>
sealed class AimSkillStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        // Don't aim if the button was released at the same moment, or if the weapon has left the hand.
        if (cast is not { ActionEndTime: null, Action: { } held, Caster: { } caster, Weapon: { } weapon } || caster.Weapon != weapon.Id)
            return;
        cast.Match.Actions.Stop(caster, held);
        cast.Match.Actions.StartAll(
            (weapon, new WeaponAimActionEntity { CharacterId = caster.Id }), (caster, new AimActionEntity { WeaponId = weapon.Id }));
    }
}
