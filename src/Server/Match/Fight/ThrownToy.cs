/*
 * Follows a thrown toy while its LinearFlyActionEntity runs: each step checks the stretch flown
 * since the step before, and a hit stops the flight, strikes whom it met and then the toy itself.
 */
using System.Numerics;
using Common;

namespace Server;

/// <summary>A thrown toy hits the first that it meets, and itself.</summary>
sealed class ThrownToy(Cast cast, int index, CharacterEntity toy) : Lasting(cast, index)
{
    Vector3 last = toy.Pos;

    public override bool Step()
    {
        if (toy.ActionHandler!.Find<LinearFlyActionEntity>() is not { } flight) return false;
        var from = last;
        last = toy.Pos;
        // Targets doesn't sort by distance, so of several met in one step the first listed is
        // taken.
        var met = Match.Hits.Targets(Cast, (HitInfoPhy)Info).FirstOrDefault(other => other != toy && IsMet(other, from));
        if (met == null) return true;
        Match.Actions.Stop(toy, flight);
        Match.Hits.Strike(Cast, Index, met, Cast.Dir);
        Match.Hits.Strike(Cast, Index, toy, Cast.Dir);
        return false;
    }

    bool IsMet(GameEntity other, Vector3 from) => Shapes.Meets(from, last, other.Pos, Hits.Width(toy) + Hits.Width(other)) != null;
}
