using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Settles where players are. A client moves its own character at once and tells where it has begun each move; the server follows it there
/// as long as somebody can have come there, so that both sides go on from the same place and nobody is pulled back.
/// </summary>
sealed class PositionReconciler(Match match, CollisionMap ground)
{
    /// <summary>Milliseconds by which a client's clock may be wrong.</summary>
    const int Unsure = 50;

    /// <summary>A smaller difference isn't worth to be mended.</summary>
    const float AsGoodAsThere = 0.3f;

    const float MaxDetour = 6;
    static readonly Vector3 OutOfReach = new(float.MaxValue);

    /// <summary>Puts a character where its player's client sees it, if it can be there.</summary>
    /// <param name="sentAt">By his clock.</param>
    /// <returns>Whether it can.</returns>
    public bool TryReconcile(Walker walker, Vector3 claimed, long sentAt)
    {
        // He didn't know yet that he was pushed or carried away.
        if (sentAt < walker.PutAt - Unsure) return false;
        var seen = walker.Character.Pos;
        claimed.Y = seen.Y;
        var place = FindReachablePos(walker, claimed);
        // Behind a wall he is as much out of reach as far away.
        var agreed = walker.Budget.Allows(seen, place ?? OutOfReach, walker.MaxSpeed, sentAt, match.Scheduler.Now);
        walker.Character.Pos = walker.Unhindered = agreed ? place!.Value : seen;
        return agreed;
    }

    /// <summary>
    /// The place of a player who can have come to where he says; none if he can't. After a silence the server sees him where he would be
    /// had he run on. What he did instead began where he was last heard of.
    /// </summary>
    Vector3? FindReachablePos(Walker walker, Vector3 claimed)
    {
        var (seen, heard) = (walker.Character.Pos, walker.Budget.AgreedPos);
        var least = MathF.Min(Vector3.Distance(seen, claimed), Vector3.Distance(heard, claimed));
        if (least > MovementBudget.MaxSeconds * walker.MaxSpeed) return null;
        return WalkStraight(walker, walker.Unhindered, claimed) ?? WalkStraight(walker, seen, claimed) ?? WalkStraight(walker, heard, claimed)
            ?? WalkRoundCorner(walker, seen, claimed);
    }

    /// <summary>Where somebody comes to who walks a short way in a straight line; none if that isn't nearly where he wants to be.</summary>
    Vector3? WalkStraight(Walker walker, Vector3 from, Vector3 to)
    {
        // Round a corner the straight way touches it: the next try goes on from where the last one was pushed to.
        for (var tries = 0; tries < 3; tries++) from = ground.Move(from, to - from, walker.Radius, match.Game.NavMask);
        return Vector3.Distance(from, to) < AsGoodAsThere ? from : null;
    }

    /// <summary>The same for a way that isn't straight: he may have passed a wall on its other side.</summary>
    Vector3? WalkRoundCorner(Walker walker, Vector3 from, Vector3 to)
    {
        var way = match.PathFinder.FindPath(from, to);
        if (way.Count == 0 || !ground.IsWalkable(way[^1], match.Game.NavMask)) return null;
        var length = way.Zip(way.Prepend(from), Vector3.Distance).Sum();
        return length < MaxDetour ? WalkStraight(walker, way[^1], to) : null;
    }
}
