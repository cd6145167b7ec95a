using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// How a robot gets about: by the ways that are found for it, one after the other through a gap, and out of where it is stuck.
/// </summary>
sealed class RobotMovement(Match match, MatchPlayer me)
{
    /// <summary>A change of course smaller than so many degrees isn't worth a message.</summary>
    const float SameCourse = 6;

    const float Arrived = 0.35f;

    Queue<Vector3> path = [];
    Vector3 heading, course, lastPlace, goalPlace;

    /// <summary>Where it strolls to, and when it has had enough of that.</summary>
    Vector3? stroll;
    long strollUntil, pauseUntil;

    /// <summary>From where it runs without coming on, since when, and when it has last run at all.</summary>
    Vector3 runsFrom;
    long runsSince, lastRun;

    /// <summary>What it does about that: it goes elsewhere, or makes room for a friend and waits for him.</summary>
    long detourUntil, backsUntil, waitsUntil;

    CharacterEntity Character => me.Character!;
    ModeRules Rules => match.Rules;

    /// <summary>How long it stays at one thing, beside others.</summary>
    public float Patience { get; } = 0.6f + Host.Current.Random.NextSingle();

    /// <summary>When it comes to the next corner. To take that in time it has to think by then.</summary>
    public long NextCorner { get; set; }

    /// <summary>It wanted to run, and hasn't come anywhere since the last thought.</summary>
    public bool IsStuck { get; private set; }

    public bool IsStanding => heading == Vector3.Zero;

    public bool IsPausing(long now) => now < pauseUntil;

    public bool IsAt(Vector3 place) => Vector3.Distance(place, Character.Pos) < Arrived;

    /// <summary>Whether it can go so far in a direction.</summary>
    public bool CanMove(Vector3 dir, float distance) => match.PathFinder.IsSafe(Character.Pos + dir * distance)
        && match.Movement.Ground.Raycast(Character.Pos, dir, distance, match.Game.NavMask) == null;

    /// <summary>Looks at each thought whether it is stuck.</summary>
    public void UpdateStuck()
    {
        var stands = Vector3.Distance(lastPlace, Character.Pos) < 0.05f;
        // On ice one comes into motion slowly.
        IsStuck = !IsStanding && stands && match.Movement.SpeedOf(Character) > 1;
        lastPlace = Character.Pos;
    }

    /// <param name="queues">Whether it waits behind a friend who stands where it wants to go, as one does at a counter.</param>
    /// <returns>Whether it would stand for a moment now.</returns>
    public bool Run(Vector3 goal, bool queues, long now)
    {
        const int Detour = 1200;
        if (IsWedged(now)) detourUntil = now + Detour;
        if (now < detourUntil) return Stroll(now);
        if (TryGiveWay(queues, now)) return false;
        if (path.Count == 0 || Vector3.Distance(goalPlace, goal) > 0.5f)
        {
            goalPlace = goal;
            path = new(match.PathFinder.FindPath(Character.Pos, goal, Rules.Shuns));
        }
        PassCorners();
        if (IsStuck) path.Clear();
        // The way that was found ends in the middle of a cell.
        var next = path.TryPeek(out var ahead) && path.Count > 1 ? ahead : goal;
        if (path.Count == 0 && Vector3.Distance(goal, Character.Pos) > 1.5f)
        {
            stroll = null;
            return Stroll(now);
        }
        Turn((next - Character.Pos) with { Y = 0 }, now);
        return false;
    }

    /// <summary>Runs somewhere, for want of anything better.</summary>
    /// <returns>Whether it would stand for a moment now.</returns>
    public bool Stroll(long now)
    {
        if (IsStuck || now > strollUntil || stroll is not { } place || IsAt(place) || Rules.Shuns(place))
        {
            goalPlace = PlaceAhead();
            stroll = goalPlace;
            strollUntil = now + (int)(Host.Current.Random.Next(2500, 6000) * Patience);
            // Whoever has slipped against a corner gets free by the middle of his cell, unless the corner itself is there.
            Vector3[] middle = match.PathFinder.IsSafe(Character.Pos) ? [PathFinder.Middle(Character.Pos)] : [];
            path = new([.. middle, .. match.PathFinder.FindPath(Character.Pos, goalPlace, Rules.Shuns)]);
            if (Host.Current.Random.Next(3) == 0) return true;
        }
        PassCorners();
        if (path.TryPeek(out var next)) Turn((next - Character.Pos) with { Y = 0 }, now);
        else stroll = null;
        return false;
    }

    public void Turn(Vector3 towards, long now)
    {
        var left = MathF.Max(0.1f, towards.Length() - Arrived / 2);
        NextCorner = Math.Min(NextCorner, now + (long)(left * Formula.FLOAT_SCALE * 1000 / Character.GetSpeed(rush: false)));
        var dir = Space.Normal(towards);
        if (dir == Vector3.Zero) return;
        var isRunning = !IsStanding && Character.IsRunning(MyActionType.Move);
        if (isRunning && Space.AngleBetween(heading, dir) < SameCourse) return;
        if (match.Movement.Walk(Character, dir)) heading = course = dir;
    }

    public void Pause(long now)
    {
        Halt();
        pauseUntil = now + (int)(Host.Current.Random.Next(200, 900) * Patience);
        // Who only catches his breath is still on his way.
        if (lastRun == now) lastRun = pauseUntil;
    }

    public void Halt()
    {
        if (!IsStanding) match.Movement.Stop(Character);
        heading = Vector3.Zero;
    }

    /// <summary>
    /// Whether it has run for some seconds and is still where it was: where two walk abreast into a gap, each keeps the other out of it.
    /// Then it goes elsewhere for a moment.
    /// </summary>
    bool IsWedged(long now)
    {
        const int Longest = 3000, Break = 500;
        const float Progress = 0.6f;
        if (now - lastRun > Break || Vector3.Distance(runsFrom, Character.Pos) > Progress) (runsFrom, runsSince) = (Character.Pos, now);
        lastRun = now;
        if (now - runsSince < Longest) return false;
        runsSince = now;
        return true;
    }

    /// <summary>
    /// Friends who keep each other out of a gap go one after the other: a step back, and a moment for a person or whoever was here first.
    /// </summary>
    bool TryGiveWay(bool queues, long now)
    {
        const int Try = 600, Back = 200;
        const float Touch = 0.9f, Step = 0.8f;
        if (now < waitsUntil)
        {
            if (now >= backsUntil) Halt();
            return true;
        }
        if (now - Math.Max(runsSince, waitsUntil) < Try) return false;
        var first = match.FriendsOf(Character)
            .Where(friend => friend.DistanceTo(Character) < Touch && Vector3.Dot(Character.HorizontalOffsetTo(friend), heading) > 0)
            .Where(friend => friend.IsRunning(MyActionType.Move) ? !friend.IsAI || friend.Id < Character.Id : queues)
            .NearestTo(Character);
        if (first == null) return false;
        (backsUntil, waitsUntil) = (now + Back, now + Host.Current.Random.Next(600, 1100));
        if (CanMove(-heading, Step)) Turn(-heading * Step, now);
        else Halt();
        return true;
    }

    /// <summary>Who strolls goes on, rather than turn round; but not against a wall.</summary>
    Vector3 PlaceAhead()
    {
        var ahead = IsStuck ? -course : course;
        return Enumerable.Range(0, 3).Select(_ => match.PathFinder.RandomPos(Rules.Shuns))
            .MaxBy(place => Vector3.Dot(Space.Normal(place - Character.Pos), ahead));
    }

    void PassCorners()
    {
        while (path.TryPeek(out var corner) && IsAt(corner)) path.Dequeue();
    }
}
