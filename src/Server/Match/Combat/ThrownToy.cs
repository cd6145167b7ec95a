using System.Numerics;
using Common;

namespace Server;

/// <summary>A thrown toy, which hits the first target it meets and itself.</summary>
sealed class ThrownToy(SkillCast cast, int index, CharacterEntity toy) : OngoingEffect(cast, index)
{
    Vector3 last = toy.Pos;

    public override bool Step()
    {
        if (toy.ActionHandler!.Find<LinearFlyActionEntity>() is not { } flight) return false;
        var from = last;
        last = toy.Pos;
        var target = Match.Damage.FindTargets(Cast, (HitInfoPhy)Info).FirstOrDefault(other => other != toy && IsMet(other, from));
        if (target == null) return true;
        Match.Actions.Stop(toy, flight);
        Match.Damage.ApplyHit(Cast, Index, target, Cast.Dir);
        Match.Damage.ApplyHit(Cast, Index, toy, Cast.Dir);
        return false;
    }

    bool IsMet(GameEntity other, Vector3 from) =>
        CollisionMath.Sweep(from, last, other.Pos, DamageSystem.HitRadius(toy) + DamageSystem.HitRadius(other)) != null;
}
