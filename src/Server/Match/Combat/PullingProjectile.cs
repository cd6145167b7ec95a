using Common;

namespace Server;

/// <summary>Whom it hits is pulled to the caster, and so is a weapon that lies in its way.</summary>
sealed class PullingProjectile(SkillCast cast, int index) : Projectile(cast, index)
{
    const float Width = 0.5f;

    public override bool Step()
    {
        var from = Pos;
        var goesOn = base.Step();
        if (HasHit || Cast.Source is not CharacterEntity caster) return goesOn;
        var met = Match.Game.GetEntities<WeaponEntity>().Where(HoldingSystem.IsAvailable)
            .FirstOrDefault(weapon => CollisionMath.Sweep(from, Pos, weapon.Pos, Width) != null);
        if (met == null) return goesOn;
        Match.Holding.PullWeapon(caster, met);
        return false;
    }
}
