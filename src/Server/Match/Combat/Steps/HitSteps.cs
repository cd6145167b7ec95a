using Base;
using Common;

namespace Server;

/// <summary>Hits all in a shape before the caster, the nearest first. Some weapons also turn round what flies there.</summary>
sealed class HitDefaultStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        cast.Match.Damage.ApplyAreaHit(cast, index, cast.Origin);
        var step = (HitInfoPhy)cast.Info.TriggerList[index]!;
        if (step.Duration <= 0 || Formula.GetProp(cast.Props, PropType.DunAttackBack) <= 0) return;
        var casts = cast.Match.Skills;
        casts.Run(new RepeatedEffect(cast, index, () => casts.Deflect(cast, place => cast.Touches(step, place, 0.3f))));
    }
}

/// <summary>Hits all in a shape round the place that was aimed at.</summary>
sealed class HitTargetPosStep : SkillStep
{
    public override void Do(SkillCast cast, int index) => cast.Match.Damage.ApplyAreaHit(cast, index, cast.Skill.TargetPos);
}

/// <summary>Grabs the first weapon within reach.</summary>
sealed class HitDefaultPickStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var step = (HitInfoPhy)cast.Info.TriggerList[index]!;
        cast.Match.Skills.Run(new RepeatedEffect(cast, index, () =>
        {
            if (cast.Caster is { Weapon: < 1 } toy) cast.Match.Holding.PickUpNearest(toy, weapon => cast.Touches(step, weapon.Pos, 0.2f));
        }));
    }
}

/// <summary>Sends something off that hits on its way: when it is a throw, the weapon or toy itself.</summary>
sealed class HitTrackStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        if (Make(cast, index) is { } flying) cast.Match.Skills.Run(flying);
    }

    /// <returns>None when the weapon that was to fly is gone.</returns>
    static OngoingEffect? Make(SkillCast cast, int index)
    {
        if (cast.Match.Game.GetEntity(cast.Skill.AssistantId) is CharacterEntity toy) return new ThrownToy(cast, index, toy);
        var step = (HitInfo)cast.Info.TriggerList[index]!;
        if (step.StatusList.Exists(StatusSystem.IsPull)) return new PullingProjectile(cast, index);
        if (cast is not { Action: ThrowWeaponActionEntity, Weapon: { } weapon }) return new Projectile(cast, index);
        // Something may have taken it out of his hand in the same step.
        return cast.Caster!.Weapon == weapon.Id ? new ThrownWeapon(cast, index) : null;
    }
}

/// <summary>Sends something off that flies through those whom it hits.</summary>
sealed class HitTrackPenetrateStep : SkillStep
{
    public override void Do(SkillCast cast, int index) => cast.Match.Skills.Run(new PiercingProjectile(cast, index));
}

/// <summary>Fire, water, ice or oil comes over the floor.</summary>
sealed class HitGridTerrainStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var step = (HitGridTerrainInfo)cast.Info.TriggerList[index]!;
        cast.Match.Terrain.Spread(cast.Origin + Space.Rotate(cast.Skill.Rot, step.HitCenter), step.Radius, step.Type, cast.Source, step.Create);
    }
}
