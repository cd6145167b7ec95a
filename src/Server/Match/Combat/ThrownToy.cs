/*
 * Sweeps the toy's path between consecutive steps against possible targets, so that a fast toy
 * can't skip over one, until the flight action is gone or a hit stops it.
 */
using System.Numerics;
using Common;

namespace Server;

/// <summary>A thrown toy. The first target in its path is hit, and so is the toy itself.</summary>
sealed class ThrownToy(SkillCast cast, int index, CharacterEntity toy) : OngoingEffect(cast, index)
{
    Vector3 lastPos = toy.Pos;

    public override bool Step()
    {
        if (toy.ActionHandler!.Find<LinearFlyActionEntity>() is not { } flight) return false;
        var from = lastPos;
        // Must come before the search, because IsInPath reads this field as the end of the swept
        // segment.
        lastPos = toy.Pos;
        var target = Match.Damage.FindTargets(Cast, (HitInfoPhy)Info).Where(other => other != toy && IsInPath(other, from))
            .MinBy(other => Vector3.DistanceSquared(from, other.Pos));
        if (target == null) return true;
        Match.Actions.Stop(toy, flight);
        Match.Damage.ApplyHit(Cast, Index, target, Cast.Dir);
        Match.Damage.ApplyHit(Cast, Index, toy, Cast.Dir);
        return false;
    }

    bool IsInPath(GameEntity other, Vector3 from) =>
        CollisionMath.Sweep(from, lastPos, other.Pos, DamageSystem.GetHitRadius(toy) + DamageSystem.GetHitRadius(other)) != null;
}
