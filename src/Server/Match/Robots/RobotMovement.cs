using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Moves a robot along the paths that <see cref="PathFinder"/> returns. Robots pass through gaps one after the other, and get free when
/// they are stuck.
/// </summary>
sealed class RobotMovement(Match match, MatchPlayer player)
{
    /// <summary>Changes of direction by fewer degrees than this aren't worth a message.</summary>
    const float MinTurnDegrees = 6;

    const float ArrivalDistance = 0.35f;

    Queue<Vector3> path = [];
    Vector3 heading, lastPosition, goalPosition;

    Vector3? strollDestination;
    long strollUntil, pauseUntil;

    Vector3 lastProgressPosition;
    long lastProgressTime, lastRunTime;

    long detourUntil, stepBackUntil, waitUntil;

    CharacterEntity Character => player.Character!;
    ModeRules Rules => match.Rules;

    /// <summary>Factor for how long this robot keeps doing the same thing, which makes robots differ.</summary>
    public float Patience { get; } = 0.6f + Host.Current.Random.NextSingle();

    /// <summary>When the robot reaches the next corner of its path. It must think again by then in order to turn in time.</summary>
    public long NextCornerTime { get; set; }

    /// <summary>Whether the robot wanted to run but hasn't moved since it last thought.</summary>
    public bool IsStuck { get; private set; }

    /// <summary>The direction in which the robot runs, or has run last.</summary>
    public Vector3 Course { get; private set; }

    public bool IsStanding => heading == Vector3.Zero;

    /// <summary>The crate that is in the way; null if there is none.</summary>
    public GameEntity? CrateAhead => path.TryPeek(out var corner) ? match.PathFinder.FindCrate(corner) : null;

    public bool IsPausing(long now) => now < pauseUntil;

    public bool IsAt(Vector3 pos) => Vector3.Distance(pos, Character.Pos) < ArrivalDistance;

    public bool CanMove(Vector3 dir, float distance) => match.PathFinder.IsSafe(Character.Pos + dir * distance)
        && match.Movement.Ground.Raycast(Character.Pos, dir, distance, match.Game.NavMask) == null;

    /// <summary>Checks whether the robot is stuck. Called each time it thinks.</summary>
    public void UpdateStuck()
    {
        var isStationary = Vector3.Distance(lastPosition, Character.Pos) < 0.05f;
        // On ice, toys gain speed slowly, so they may hardly move without being stuck.
        IsStuck = !IsStanding && isStationary && match.Movement.GetVelocity(Character).Length() > 1;
        lastPosition = Character.Pos;
    }

    /// <param name="target">What the robot wants to reach; null for a mere position.</param>
    /// <returns>Whether the robot would like to pause now.</returns>
    public bool Run(Vector3 goal, GameEntity? target, long now)
    {
        const int DetourMilliseconds = 1200;
        if (IsBlocked(now)) detourUntil = now + DetourMilliseconds;
        if (now < detourUntil) return Stroll(now);
        // Wait behind a teammate who stands in front of the goal, as at a counter.
        if (TryGiveWay(canQueue: target is not CharacterEntity, now)) return false;
        if (path.Count == 0 || Vector3.Distance(goalPosition, goal) > 0.5f)
        {
            goalPosition = goal;
            path = new(match.PathFinder.FindPath(Character.Pos, goal, Rules.IsAvoided, canBreakCrates: !Rules.IsPeace));
        }
        PassCorners();
        if (IsStuck) path.Clear();
        // The last corner of a path is just the middle of a cell, so run straight to the goal instead.
        var nextPos = path.TryPeek(out var ahead) && path.Count > 1 ? ahead : goal;
        if (path.Count == 0 && Vector3.Distance(goal, Character.Pos) > 1.5f)
        {
            strollDestination = null;
            return Stroll(now);
        }
        Turn(SteerClear((nextPos - Character.Pos) with { Y = 0 }), now);
        return false;
    }

    /// <summary>
    /// Turns a path past other toys, by as little as possible. If there is no free direction, the robot keeps to its path.
    /// </summary>
    Vector3 SteerClear(Vector3 offset)
    {
        const float LookAheadSeconds = 0.35f, FreeDistance = 0.8f, TouchDistance = 0.5f;
        // Must be less than 1, or the robot would never turn.
        const float CourseWeight = 0.8f;
        // Monsters come in a pack, so that toys can hit several of them with one swing.
        if (Character.Faction == Const.MonsterFaction) return offset;
        var (forward, speed) = (Space.NormalizeOrZero(offset), Formula.Int2Float(Character.GetSpeed(rush: false)));
        var seconds = MathF.Min(LookAheadSeconds, offset.Length() / speed);
        // A toy at the destination is what the robot wants to reach.
        var others = match.Robots.StandingToys
            .FindAll(other => other != Character && Vector3.Distance(other.Pos, Character.Pos + offset) > TouchDistance);
        if (!others.Exists(other => IsInTheWay(other, forward * speed, seconds))) return offset;
        var directions = from turn in (float[])[20, -20, 40, -40, 60, -60, 80, -80]
                         let direction = Vector3.Transform(forward, Space.Rotation(0, turn, 0))
                         orderby MathF.Abs(turn) + CourseWeight * Space.AngleBetween(Course, direction)
                         where CanMove(direction, FreeDistance)
                         where !others.Exists(other => IsInTheWay(other, direction * speed, seconds))
                         select direction;
        return directions.FirstOrDefault(forward) * offset.Length();
    }

    /// <summary>Whether another toy gets too close if the robot runs at a velocity and the other one doesn't turn.</summary>
    bool IsInTheWay(CharacterEntity other, Vector3 velocity, float seconds)
    {
        const float MinApproach = 0.05f;
        var offset = Spacing.ToScreen(Character.HorizontalOffsetTo(other));
        var approach = Spacing.ToScreen(velocity - match.Movement.GetVelocity(other));
        var time = approach == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(offset, approach) / approach.LengthSquared(), 0, seconds);
        var distance = (offset - approach * time).Length();
        return distance < Spacing.Preferred && distance < offset.Length() - MinApproach;
    }

    /// <summary>Runs around without a goal.</summary>
    /// <returns>Whether the robot would like to pause now.</returns>
    public bool Stroll(long now)
    {
        if (IsStuck || now > strollUntil || strollDestination is not { } pos || IsAt(pos) || Rules.IsAvoided(pos))
        {
            goalPosition = ChooseStrollDestination();
            strollDestination = goalPosition;
            strollUntil = now + (int)(Host.Current.Random.Next(2500, 6000) * Patience);
            // A robot that is caught on a corner gets free by moving to the middle of its cell, unless the obstacle is there.
            Vector3[] cellCentre = match.PathFinder.IsSafe(Character.Pos) ? [PathFinder.GetCellCentre(Character.Pos)] : [];
            path = new([.. cellCentre, .. match.PathFinder.FindPath(Character.Pos, goalPosition, Rules.IsAvoided)]);
            if (Host.Current.Random.Next(3) == 0) return true;
        }
        PassCorners();
        if (path.TryPeek(out var nextCorner)) Turn((nextCorner - Character.Pos) with { Y = 0 }, now);
        else strollDestination = null;
        return false;
    }

    public void Turn(Vector3 offset, long now)
    {
        ThinkAfter(offset.Length() - ArrivalDistance / 2, now);
        var dir = Space.NormalizeOrZero(offset);
        if (dir == Vector3.Zero) return;
        var isRunning = !IsStanding && Character.IsRunning(MyActionType.Move);
        if (isRunning && Space.AngleBetween(heading, dir) < MinTurnDegrees) return;
        if (match.Movement.Walk(Character, dir)) heading = Course = dir;
    }

    /// <summary>Makes the robot think again when it has run that far, instead of after its usual reaction time.</summary>
    public void ThinkAfter(float distance, long now)
    {
        var seconds = MathF.Max(0.1f, distance) * Formula.FLOAT_SCALE / Character.GetSpeed(rush: false);
        NextCornerTime = Math.Min(NextCornerTime, now + (long)(seconds * 1000));
    }

    public void Pause(long now)
    {
        Halt();
        pauseUntil = now + (int)(Host.Current.Random.Next(200, 900) * Patience);
        // A robot that only pauses is still on its way, so the time without progress continues to count.
        if (lastRunTime == now) lastRunTime = pauseUntil;
    }

    public void Halt()
    {
        if (!IsStanding) match.Movement.Stop(Character);
        heading = Vector3.Zero;
    }

    /// <summary>
    /// Whether the robot has been running for a few seconds without getting anywhere. This happens when two toys enter a gap side by side
    /// and block each other. The robot then goes somewhere else for a moment.
    /// </summary>
    bool IsBlocked(long now)
    {
        const int MaxMilliseconds = 3000, MaxBreakMilliseconds = 500;
        const float MinProgress = 0.6f;
        if (now - lastRunTime > MaxBreakMilliseconds || Vector3.Distance(lastProgressPosition, Character.Pos) > MinProgress)
            (lastProgressPosition, lastProgressTime) = (Character.Pos, now);
        lastRunTime = now;
        if (now - lastProgressTime < MaxMilliseconds) return false;
        lastProgressTime = now;
        return true;
    }

    /// <summary>
    /// Lets teammates who block each other in a gap pass one after the other. The robot steps back and waits a moment for a human player,
    /// or for a robot with a lower ID.
    /// </summary>
    bool TryGiveWay(bool canQueue, long now)
    {
        const int TryMilliseconds = 600, StepBackMilliseconds = 200;
        const float TouchDistance = 0.9f, StepDistance = 0.8f;
        if (now < waitUntil)
        {
            if (now >= stepBackUntil) Halt();
            return true;
        }
        if (now - Math.Max(lastProgressTime, waitUntil) < TryMilliseconds) return false;
        var blocker = match.GetTeammates(Character)
            .Where(friend => friend.DistanceTo(Character) < TouchDistance && Vector3.Dot(Character.HorizontalOffsetTo(friend), heading) > 0)
            .Where(friend => friend.IsRunning(MyActionType.Move) ? !friend.IsAI || friend.Id < Character.Id : canQueue)
            .NearestTo(Character);
        if (blocker == null) return false;
        (stepBackUntil, waitUntil) = (now + StepBackMilliseconds, now + Host.Current.Random.Next(600, 1100));
        if (CanMove(-heading, StepDistance)) Turn(-heading * StepDistance, now);
        else Halt();
        return true;
    }

    /// <summary>
    /// Returns a random destination ahead, so that the robot rarely turns round. If it is stuck, the destination is behind it.
    /// </summary>
    Vector3 ChooseStrollDestination()
    {
        var ahead = IsStuck ? -Course : Course;
        return Enumerable.Range(0, 3).Select(_ => match.PathFinder.GetRandomPos(Rules.IsAvoided))
            .MaxBy(pos => Vector3.Dot(Space.NormalizeOrZero(pos - Character.Pos), ahead));
    }

    /// <summary>
    /// Removes the corners that the robot has reached, and those that it no longer needs. If it was pushed past a corner, it would
    /// otherwise turn back.
    /// </summary>
    void PassCorners()
    {
        while (path.TryPeek(out var corner) && (IsAt(corner) || CanSkipCorner())) path.Dequeue();

        bool CanSkipCorner() => path.Count > 1 && match.PathFinder.IsStraight(Character.Pos, path.ElementAt(1), Rules.IsAvoided);
    }
}
