using Common;

namespace Server;

/// <summary>Does something to the caster himself.</summary>
sealed class HitSelfStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        if (cast.Caster is { } caster) cast.Match.Damage.ApplyHit(cast, index, caster, cast.Dir);
    }
}

/// <summary>Blows a bubble.</summary>
sealed class ShootBubbleStep : SkillStep
{
    public override void Do(SkillCast cast, int index) => cast.Match.Skills.Run(new FlyingBubble(cast, index));
}

/// <summary>Sends out a part of the weapon.</summary>
sealed class WeaponPartFlyStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        if (cast.Weapon == null || cast.Caster?.Weapon != cast.Weapon.Id) return;
        cast.Part = new FlyingWeaponPart(cast, index);
        cast.Match.Skills.Run(cast.Part);
    }
}

/// <summary>Says what a part that flies does to whom it meets. It stands after the step that sends the part out.</summary>
class HitWeaponPartStep : SkillStep
{
    public override void Do(SkillCast cast, int index) => cast.Part?.Add(index);
}

sealed class HitWeaponPartPeriodStep : HitWeaponPartStep;
sealed class HitWeaponPartStayStep : HitWeaponPartStep;

/// <summary>Names what a held skill gives when its button is let go. <see cref="Buttons"/> asks for that then.</summary>
sealed class ChargeSkillStep : SkillStep
{
    public override void Do(SkillCast cast, int index) { }

    /// <summary>The skill that holding it for some seconds gives; 0 for none.</summary>
    public static int GetChargedSkill(SkillInfo held, float seconds)
    {
        var skills = held.TriggerList.OfType<StInfoChargeSkill>().SelectMany(charge => charge.Skill);
        return skills.Where(skill => skill.Time <= seconds).MaxBy(skill => skill.Time)?.Skill ?? 0;
    }
}

/// <summary>Whoever still holds the button begins to aim.</summary>
sealed class AimSkillStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        // It may have been let go in the same moment.
        if (cast is not { ActionEnd: null, Action: { } held, Caster: { } caster, Weapon: { } weapon } || caster.Weapon != weapon.Id) return;
        cast.Match.Actions.Stop(caster, held);
        cast.Match.Actions.StartAll(
            (weapon, new WeaponAimActionEntity { CharacterId = caster.Id }), (caster, new AimActionEntity { WeaponId = weapon.Id }));
    }
}
