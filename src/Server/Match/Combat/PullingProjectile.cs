using Common;

namespace Server;

/// <summary>A projectile that pulls the target it hits to the caster, or a weapon that lies in its path.</summary>
sealed class PullingProjectile(SkillCast cast, int index) : Projectile(cast, index)
{
    const float Width = 0.5f;

    public override bool Step()
    {
        var from = Pos;
        var isFlying = base.Step();
        if (HasHit || Cast.Source is not CharacterEntity caster) return isFlying;
        var pulled = Match.Game.GetEntities<WeaponEntity>().Where(HoldingSystem.IsAvailable)
            .FirstOrDefault(weapon => CollisionMath.Sweep(from, Pos, weapon.Pos, Width) != null);
        if (pulled == null) return isFlying;
        Match.Holding.PullWeapon(caster, pulled);
        return false;
    }
}
