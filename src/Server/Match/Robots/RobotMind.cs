using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Steers a character as a child would: it wants something, runs there, hits whoever comes near, and now and then looks about. It moves and
/// presses the same buttons as a player.
/// </summary>
sealed class RobotMind(Match match, MatchPlayer me)
{
    /// <summary>A change of course smaller than so many degrees isn't worth a message.</summary>
    const float SameCourse = 6;

    const float Arrived = 0.35f, WeaponInSight = 8;

    readonly Arms arms = new(match, me);
    readonly Capers capers = new(match);
    readonly float patience = 0.6f + Host.Current.Random.NextSingle();
    Queue<Vector3> way = [];
    Vector3 heading, course, lastPlace, goalPlace, runsFrom;
    Vector3? stroll;
    Hideout? hideout;
    long nextThought, nextPress, pauseUntil, strollUntil, backUntil, lastRun, runsSince, detourUntil, backsUntil, waitsUntil;

    /// <summary>It wanted to run, and hasn't come anywhere since the last thought.</summary>
    bool isStuck;

    /// <summary>What it is after; none when it strolls.</summary>
    public Wish? Wanted { get; private set; }

    CharacterEntity Character => me.Character!;
    ModeRules Rules => match.Rules;

    /// <summary>
    /// Up to the first of these ranks robots react faster and faster. From there to the best they also fight with more and more thought.
    /// </summary>
    const int FastRank = 8;
    public const int BestRank = 12;

    float Skill => Math.Clamp((me.Seat.Rank - 1) / (FastRank - 1f), 0, 1);

    /// <summary>How much thought is in it: 0 for beginners and most others, 1 for the best.</summary>
    float Craft => Math.Clamp((me.Seat.Rank - FastRank) / (float)(BestRank - FastRank), 0, 1);

    /// <summary>Does nothing new, but lets go of what it still holds.</summary>
    public void Rest()
    {
        if (match.Game.Started) arms.Step(match.Agenda.Now);
    }

    public void Step()
    {
        var now = match.Agenda.Now;
        if (now < nextThought) return;
        // Nobody reacts at once, nor always equally fast.
        nextThought = now + Random(100, 200);
        if (match.Game.Started) arms.Step(now);
        if (!match.Game.Started) LookAbout(now);
        else if (Character.Health <= 0 || Rules.Stays(Character)) Halt();
        else Act(now);
    }

    void Act(long now)
    {
        var stands = Vector3.Distance(lastPlace, Character.Pos) < 0.05f;
        // On ice one comes into motion slowly.
        isStuck = heading != Vector3.Zero && stands && match.Movement.SpeedOf(Character) > 1;
        lastPlace = Character.Pos;
        if (SwimsAshore(now) || GetsOffTheRails(now)) return;
        if (match.Crew.Mood == RobotMood.Stroll)
        {
            if (now >= pauseUntil) Stroll(now);
            return;
        }
        var wish = Rules.Wish(Character);
        var isInHaste = wish is { IsUrgent: true };
        var foe = Rules.IsPeace ? null : NearestFoe();
        Wanted = wish ?? (foe == null ? null : new Wish(foe));
        if (Character.Bag.Count > 0 && Pockets.Use(Character, foe, isInHaste, match)) return;
        if (foe != null && !isInHaste)
        {
            if (foe is CharacterEntity other && capers.Try(Character, other, Skill + Craft)) return;
            if (Fight(foe, now)) return;
        }
        if (arms.IsWaiting(foe))
        {
            Halt();
            return;
        }
        if (now < pauseUntil) return;
        if (foe is CharacterEntity && !isInHaste && StepBack(foe, now)) return;
        if (wish == null && Hide(now)) return;

        wish ??= Appetite.Of(Character, foe, match, Craft) ?? Weapon() ?? (Rules.IsPeace ? null : Prey());
        if (wish is { } wanted) GoFor(wanted, now);
        else Stroll(now);
    }

    /// <summary>No way leads through deep water, and nobody can fight there.</summary>
    bool SwimsAshore(long now)
    {
        if (isStuck || !match.Terrain.IsDeep(Character.Pos)) return false;
        Turn((match.Terrain.Firm(Character.Pos) - Character.Pos) with { Y = 0 }, now);
        return true;
    }

    /// <summary>Monsters don't look, and beginners often don't.</summary>
    bool GetsOffTheRails(long now)
    {
        if (Character.Faction == Const.MonsterFaction) return false;
        if (match.Things.Trains.WayOff(Character) is not { } aside) return false;
        if (Host.Current.Random.NextSingle() >= (1 + Skill) / 2) return false;
        Turn(aside, now);
        return true;
    }

    void GoFor(Wish wanted, long now)
    {
        Wanted = wanted;
        if (Vector3.Distance(wanted.Place, Character.Pos) <= wanted.Near) KeepRoom(now);
        else Run(wanted.Place, now);
        if (!wanted.IsUrgent && Host.Current.Random.Next(35) == 0 && Host.Current.Random.NextSingle() >= Skill) Pause(now);
    }

    /// <returns>Whether it sits in tall grass, or is on its way there.</returns>
    bool Hide(long now)
    {
        hideout ??= new(match, me);
        hideout.Think(now);
        if (hideout.Place is not { } grass) return false;
        if (Vector3.Distance(grass, Character.Pos) < Arrived) Halt();
        else Run(grass, now);
        return true;
    }

    // ---- fighting

    GameEntity? NearestFoe() => Rules.Foes(Character).MinBy(other => other.DistanceTo(Character));

    /// <summary>Whom to run after: until it can hit him, which it can't through a wall.</summary>
    Wish? Prey()
    {
        const float Beside = 0.7f;
        var prey = Rules.Foes(Character).Where(foe => !Rules.Shuns(foe.Pos))
            .MinBy(foe => match.Crew.FeltDistance(foe, Character) - Lure(foe));
        if (prey == null || match.Terrain.IsDeep(prey.Pos)) return null;
        var near = arms.Reach * 0.8f;
        var isBehindWall = prey.DistanceTo(Character) <= near && !arms.IsFree(prey);
        return new Wish(prey, isBehindWall ? MathF.Min(near, Beside) : near);
    }

    /// <summary>Who fights with thought goes so many cells farther for somebody weak: everybody has seen his bar.</summary>
    float Lure(GameEntity foe) => 4 * Craft * (1 - foe.Health / (float)CharacterEntity.FullHp);

    /// <summary>Presses a button if that promises something.</summary>
    bool Fight(GameEntity foe, long now)
    {
        // Large things are hit at their edge.
        var distance = foe.DistanceTo(Character) - (foe is CharacterEntity ? 0 : Hits.Width(foe));
        if (now < nextPress) return false;
        var hasPressed = UseTrick(foe, distance) || arms.Attack(foe, distance, now) || arms.Throw(foe, distance, Craft);
        if (hasPressed) Breathe(now);
        return hasPressed;
    }

    bool UseTrick(GameEntity foe, float distance)
    {
        if (SkillInfo.Find(Character.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return false;
        if (Character.Anger < trick.CostAnger || distance > trick.MaxRange) return false;
        var look = Space.Look(Character.WayTo(foe));
        return match.Buttons.Skill(Character, 0, look, foe.Pos) == 0;
    }

    /// <summary>A breath after each attack.</summary>
    void Breathe(long now)
    {
        const int Swing = 800, StepsBack = 400, Hiding = 200;
        if (arms.IsHiding)
        {
            // It has only slipped under its box.
            nextPress = now + Hiding;
            return;
        }
        var breath = arms.IsInCombo && Skill > 0 ? 100 : float.Lerp(1100, 200, Skill) - 100 * Craft;
        nextPress = now + Swing + (long)(breath * (0.8f + 0.4f * Host.Current.Random.NextSingle()));
        if (Host.Current.Random.NextSingle() < Craft) backUntil = now + StepsBack;
    }

    /// <summary>Who knows how to fight is out of reach before he is hit back.</summary>
    bool StepBack(GameEntity foe, long now)
    {
        const float Safe = 2.6f, Step = 1.2f;
        if (now >= backUntil) return false;
        var away = Space.Normal(foe.WayTo(Character));
        if (foe.DistanceTo(Character) > Safe || !IsOpen(away, Step)) return false;
        Turn(away * Step, now);
        return true;
    }

    /// <summary>Whether it can go so far in a direction.</summary>
    bool IsOpen(Vector3 dir, float distance) => match.Paths.IsSafe(Character.Pos + dir * distance)
        && match.Movement.Ground.Ray(Character.Pos, dir, distance, match.Game.NavMask) == null;

    /// <summary>With empty hands a weapon comes first.</summary>
    Wish? Weapon()
    {
        if (Character.Weapon > 0 || !Character.CharacterInfo.CanPickWeapon) return null;
        var nearest = match.Game.All<WeaponEntity>()
            .Where(weapon => weapon.DistanceTo(Character) < WeaponInSight)
            .Where(weapon => Hands.IsLoose(weapon) && Rules.MayTake(Character, weapon) && !Rules.Shuns(weapon.Pos))
            .MinBy(weapon => weapon.DistanceTo(Character));
        return nearest == null ? null : new Wish(nearest, 0.1f);
    }

    // ---- getting about

    void Run(Vector3 goal, long now)
    {
        const int Detour = 1200;
        if (IsWedged(now)) detourUntil = now + Detour;
        if (now < detourUntil)
        {
            Stroll(now);
            return;
        }
        if (LetsPass(now)) return;
        if (way.Count == 0 || Vector3.Distance(goalPlace, goal) > 0.5f)
        {
            goalPlace = goal;
            way = new(match.Paths.Find(Character.Pos, goal, Rules.Shuns));
        }
        PassCorners();
        if (isStuck) way.Clear();
        // The way that was found ends in the middle of a cell.
        var next = way.TryPeek(out var ahead) && way.Count > 1 ? ahead : goal;
        if (way.Count == 0 && Vector3.Distance(goal, Character.Pos) > 1.5f)
        {
            stroll = null;
            Stroll(now);
            return;
        }
        Turn((next - Character.Pos) with { Y = 0 }, now);
    }

    /// <summary>
    /// Whether it has run for some seconds and is still where it was: where two walk abreast into a gap, each keeps the other out of it.
    /// Then it goes elsewhere for a moment.
    /// </summary>
    bool IsWedged(long now)
    {
        const int Patience = 3000, Break = 500;
        const float Progress = 0.6f;
        if (now - lastRun > Break || Vector3.Distance(runsFrom, Character.Pos) > Progress) (runsFrom, runsSince) = (Character.Pos, now);
        lastRun = now;
        if (now - runsSince < Patience) return false;
        runsSince = now;
        return true;
    }

    /// <summary>
    /// Friends who keep each other out of a gap go one after the other: a step back, and a moment for a person or whoever was here first.
    /// Behind one who stands at a counter they queue.
    /// </summary>
    bool LetsPass(long now)
    {
        const int Try = 600, Back = 200;
        const float Touch = 0.9f, Step = 0.8f;
        if (now < waitsUntil)
        {
            if (now >= backsUntil) Halt();
            return true;
        }
        if (now - Math.Max(runsSince, waitsUntil) < Try) return false;
        var isForThing = Wanted is { Goal: not CharacterEntity };
        var first = match.FriendsOf(Character)
            .Where(friend => friend.DistanceTo(Character) < Touch && Vector3.Dot(Character.WayTo(friend), heading) > 0)
            .Where(friend => friend.Does(MyActionType.Move) ? !friend.IsAI || friend.Id < Character.Id : isForThing)
            .NearestTo(Character);
        if (first == null) return false;
        (backsUntil, waitsUntil) = (now + Back, now + Random(600, 1100));
        if (IsOpen(-heading, Step)) Turn(-heading * Step, now);
        else Halt();
        return true;
    }

    /// <summary>Stands, unless somebody stands too near whom it isn't after: in a heap nobody could tell who hits whom.</summary>
    void KeepRoom(long now)
    {
        const float Room = 0.95f;
        var nearest = match.Game.All<CharacterEntity>()
            .Where(other => other != Character && other != Wanted?.Goal && other.Health > 0)
            .NearestTo(Character);
        var off = nearest == null ? Vector3.Zero : nearest.WayTo(Character);
        var isCrowded = nearest != null && off.Length() < Room;
        var away = Space.Normal(off);
        if (isCrowded && IsOpen(away, Room)) Turn(away * Room, now);
        else Halt();
        if (Rules.IsPeace && heading == Vector3.Zero) LookAbout(now);
    }

    void Turn(Vector3 towards, long now)
    {
        // Corners are taken in time.
        var left = MathF.Max(0.1f, towards.Length() - Arrived / 2);
        nextThought = Math.Min(nextThought, now + (long)(left * 10000 * 1000 / Character.GetSpeed(rush: false)));
        var dir = Space.Normal(towards);
        if (dir == Vector3.Zero) return;
        var isRunning = heading != Vector3.Zero && Character.Does(MyActionType.Move);
        if (isRunning && Space.AngleBetween(heading, dir) < SameCourse) return;
        if (match.Movement.Walk(Character, dir)) heading = course = dir;
    }

    /// <summary>Runs somewhere, for want of anything better.</summary>
    void Stroll(long now)
    {
        if (isStuck || now > strollUntil || stroll is not { } place || IsDone(place))
        {
            goalPlace = PlaceAhead();
            stroll = goalPlace;
            strollUntil = now + (int)(Random(2500, 6000) * patience);
            // Whoever has slipped against a corner gets free by the middle of his cell, unless the corner itself is there.
            Vector3[] middle = match.Paths.IsSafe(Character.Pos) ? [Paths.Middle(Character.Pos)] : [];
            way = new([.. middle, .. match.Paths.Find(Character.Pos, goalPlace, Rules.Shuns)]);
            if (Host.Current.Random.Next(3) == 0)
            {
                Pause(now);
                return;
            }
        }
        PassCorners();
        if (way.TryPeek(out var next)) Turn((next - Character.Pos) with { Y = 0 }, now);
        else stroll = null;

        bool IsDone(Vector3 place) => Vector3.Distance(place, Character.Pos) < Arrived || Rules.Shuns(place);
    }

    /// <summary>Who strolls goes on, rather than turn round; but not against a wall.</summary>
    Vector3 PlaceAhead()
    {
        var ahead = isStuck ? -course : course;
        return Enumerable.Range(0, 3).Select(_ => match.Paths.AnyPlace(Rules.Shuns))
            .MaxBy(place => Vector3.Dot(Space.Normal(place - Character.Pos), ahead));
    }

    void PassCorners()
    {
        while (way.TryPeek(out var corner) && Vector3.Distance(corner, Character.Pos) < Arrived) way.Dequeue();
    }

    void Pause(long now)
    {
        Halt();
        pauseUntil = now + (int)(Random(200, 900) * patience);
        // Who only catches his breath is still on his way.
        if (lastRun == now) lastRun = pauseUntil;
        LookAbout(now);
    }

    void Halt()
    {
        if (heading != Vector3.Zero) match.Movement.Stop(Character);
        heading = Vector3.Zero;
    }

    void LookAbout(long now)
    {
        if (now < nextPress) return;
        nextPress = now + (int)(Random(300, 1500) * patience);
        match.Movement.Turn(Character, Vector3.Transform(Space.Forward, Space.Rotation(0, Host.Current.Random.Next(360), 0)));
    }

    static int Random(int from, int to) => Host.Current.Random.Next(from, to);
}
