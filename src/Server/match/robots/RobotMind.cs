using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Steers a character as a child would: it has something in mind, runs there, loses interest, looks about and has another idea. It acts
/// through the same moves as a player.
/// </summary>
sealed class RobotMind(Match match, MatchPlayer me)
{
    /// <summary>A change of course smaller than so many degrees isn't worth a message.</summary>
    const float SameCourse = 6;

    const float Arrived = 0.35f, Beside = 1.2f;

    readonly float patience = 0.6f + Host.Current.Random.NextSingle();
    Queue<Vector3> way = [];
    CharacterEntity? friend;
    Vector3 heading, lastPlace;

    /// <summary>Where the friend was when the way to him was sought.</summary>
    Vector3? friendPlace;
    long nextThought, nextIdea;

    CharacterEntity Character => me.Character!;

    public void Step()
    {
        var now = TimeManager.Instance.GetTime();
        if (now < nextThought) return;
        // Nobody reacts at once, nor always equally fast.
        nextThought = now + Random(100, 200);
        if (now >= nextIdea) HaveIdea(now);
        else if (match.Game.Started) Walk(now);
    }

    void HaveIdea(long now)
    {
        var isTired = heading != Vector3.Zero;
        (friend, friendPlace, way) = (null, null, []);
        Halt();
        if (isTired || !match.Game.Started)
        {
            LookAbout();
            nextIdea = now + (int)(Random(300, 1500) * patience);
            return;
        }
        var others = match.Seats.Players.Select(other => other.Character).OfType<CharacterEntity>().Where(other => other != Character).ToList();
        if (others.Count > 0 && Host.Current.Random.Next(4) == 0) friend = others.MinBy(other => Vector3.Distance(other.Pos, Character.Pos));
        else way = new(match.Paths.Find(Character.Pos, match.Paths.AnyPlace()));
        nextIdea = now + (int)(Random(2500, 6000) * patience);
    }

    void Walk(long now)
    {
        if (friend != null)
        {
            if (Vector3.Distance(friend.Pos, Character.Pos) < Beside)
            {
                Halt();
                return;
            }
            if (friendPlace != friend.Pos) way = new(match.Paths.Find(Character.Pos, friend.Pos));
            friendPlace = friend.Pos;
        }
        while (way.TryPeek(out var corner) && Vector3.Distance(corner, Character.Pos) < Arrived) way.Dequeue();
        var isStuck = heading != Vector3.Zero && Vector3.Distance(lastPlace, Character.Pos) < 0.05f;
        lastPlace = Character.Pos;
        if (isStuck || !way.TryPeek(out var next))
        {
            nextIdea = now;
            return;
        }
        // Corners are taken in time.
        nextThought = Math.Min(nextThought, now + (long)((Vector3.Distance(next, Character.Pos) - Arrived / 2) * 10000 * 1000 / Character.GetSpeed(rush: false)));
        var dir = Space.Normal((next - Character.Pos) with { Y = 0 });
        if (heading != Vector3.Zero && MathF.Abs(Space.Turn(Space.Yaw(heading), Space.Yaw(dir))) < SameCourse) return;
        if (match.Movement.Walk(Character, dir)) heading = dir;
    }

    void Halt()
    {
        if (heading != Vector3.Zero) match.Movement.Stop(Character);
        heading = Vector3.Zero;
    }

    void LookAbout() => match.Movement.Turn(Character, Vector3.Transform(Space.Forward, Space.Rotation(0, Host.Current.Random.Next(360), 0)));

    static int Random(int from, int to) => Host.Current.Random.Next(from, to);
}
