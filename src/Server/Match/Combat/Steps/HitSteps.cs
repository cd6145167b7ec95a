using Base;
using Common;

namespace Server;

/// <summary>Hits everything in a shape in front of the caster, the nearest first. Some weapons also deflect projectiles there.</summary>
sealed class HitDefaultStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        cast.Match.Damage.ApplyAreaHit(cast, index, cast.Origin);
        var step = (HitInfoPhy)cast.Info.TriggerList[index]!;
        if (step.Duration <= 0 || Formula.GetProp(cast.Props, PropType.DunAttackBack) <= 0) return;
        var skills = cast.Match.Skills;
        skills.Run(new RepeatedEffect(cast, index, () => skills.Deflect(cast, pos => cast.Touches(step, pos, 0.3f))));
    }
}

/// <summary>Hits everything in a shape around the target position.</summary>
sealed class HitTargetPosStep : SkillStep
{
    public override void Execute(SkillCast cast, int index) => cast.Match.Damage.ApplyAreaHit(cast, index, cast.Skill.TargetPos);
}

/// <summary>Picks up the first weapon that comes within reach.</summary>
sealed class HitDefaultPickStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var step = (HitInfoPhy)cast.Info.TriggerList[index]!;
        cast.Match.Skills.Run(new RepeatedEffect(cast, index, () =>
        {
            if (cast.Caster is { Weapon: < 1 } toy) cast.Match.Holding.PickUpNearest(toy, weapon => cast.Touches(step, weapon.Pos, 0.2f));
        }));
    }
}

/// <summary>Launches a projectile that passes through its targets.</summary>
sealed class HitTrackPenetrateStep : SkillStep
{
    public override void Execute(SkillCast cast, int index) => cast.Match.Skills.Run(new PiercingProjectile(cast, index));
}

/// <summary>Spreads fire, water, ice or oil over the floor.</summary>
sealed class HitGridTerrainStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var step = (HitGridTerrainInfo)cast.Info.TriggerList[index]!;
        cast.Match.Terrain.Spread(
            cast.Origin + Space.Rotate(cast.Skill.Rot, step.HitCenter), step.Radius, step.Type, cast.Source, step.Create);
    }
}
