using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Reconciles the positions of players between clients and server. A client moves its own character immediately and reports where each move
/// began. The server accepts that position if the character could have got there, so that both continue from the same place and nobody is
/// pulled back.
/// </summary>
sealed class PositionReconciler(Match match, CollisionMap ground)
{
    /// <summary>How far off a client's clock may be.</summary>
    const int ClockToleranceMilliseconds = 50;

    /// <summary>A character that gets this close to the claimed position, in cells, counts as being there.</summary>
    const float PositionTolerance = 0.3f;

    const float MaxDetour = 6;
    static readonly Vector3 OutOfReach = new(float.MaxValue);

    /// <summary>Moves a character to where its client sees it, if it could have got there.</summary>
    /// <param name="sentAt">When it was there, by the client's clock.</param>
    /// <returns>Whether the server has accepted the position.</returns>
    public bool TryReconcile(Walker walker, Vector3 claimedPos, long sentAt)
    {
        // Reject the position if the client didn't know yet that something had moved its character.
        if (sentAt < walker.RelocatedAt - ClockToleranceMilliseconds) return false;
        var serverPos = walker.Character.Pos;
        claimedPos.Y = serverPos.Y;
        var reachable = FindReachablePos(walker, claimedPos);
        // A position behind a wall counts as too far away.
        var isAgreed = walker.Budget.Allows(serverPos, reachable ?? OutOfReach, walker.MaxSpeed, sentAt, match.Scheduler.Now);
        walker.Character.Pos = walker.UnblockedPos = isAgreed ? reachable!.Value : serverPos;
        return isAgreed;
    }

    /// <summary>
    /// Returns the position near the claimed one that the character could have reached, or null. During a pause between messages the server
    /// lets the character run on, although its player may have turned. So paths from the last agreed position are tried as well.
    /// </summary>
    Vector3? FindReachablePos(Walker walker, Vector3 claimedPos)
    {
        var (serverPos, agreedPos) = (walker.Character.Pos, walker.Budget.AgreedPos);
        var distance = MathF.Min(Vector3.Distance(serverPos, claimedPos), Vector3.Distance(agreedPos, claimedPos));
        if (distance > MovementBudget.MaxSeconds * walker.MaxSpeed) return null;
        return WalkStraight(walker, walker.UnblockedPos, claimedPos)
            ?? WalkStraight(walker, serverPos, claimedPos)
            ?? WalkStraight(walker, agreedPos, claimedPos)
            ?? WalkRoundCorner(walker, serverPos, claimedPos);
    }

    /// <summary>Returns where a character gets by running straight to a position; null if that isn't close enough.</summary>
    Vector3? WalkStraight(Walker walker, Vector3 from, Vector3 to)
    {
        // If the line clips a corner, the character slides along the wall. Try again from there.
        for (var tries = 0; tries < 3; tries++) from = ground.Move(from, to - from, walker.Radius, match.Game.NavMask);
        return Vector3.Distance(from, to) < PositionTolerance ? from : null;
    }

    /// <summary>
    /// Like <see cref="WalkStraight"/>, but along a path around obstacles, because the character may have passed a wall on the other side.
    /// </summary>
    Vector3? WalkRoundCorner(Walker walker, Vector3 from, Vector3 to)
    {
        var path = match.PathFinder.FindPath(from, to);
        if (path.Count == 0 || !ground.IsWalkable(path[^1], match.Game.NavMask)) return null;
        var length = path.Zip(path.Prepend(from), Vector3.Distance).Sum();
        return length < MaxDetour ? WalkStraight(walker, path[^1], to) : null;
    }
}
