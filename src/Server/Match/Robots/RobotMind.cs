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
    const float WeaponInSight = 8;

    readonly Arms arms = new(match, me);
    readonly Capers capers = new(match);
    readonly Legs legs = new(match, me);
    readonly Reflexes reflexes = new(match, me);
    Hideout? hideout;
    long nextThought, nextPress, backUntil;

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
        var isFree = match.Game.Started && Character.Health > 0 && !Rules.Stays(Character);
        if (isFree && Dodge(now)) return;
        if (now < nextThought && now < legs.NextCorner) return;
        // Nobody reacts at once, nor always equally fast.
        nextThought = now + Random(100, 200);
        legs.NextCorner = long.MaxValue;
        if (match.Game.Started) arms.Step(now);
        if (!match.Game.Started) LookAbout(now);
        else if (isFree) Act(now);
        else legs.Halt();
    }

    void Act(long now)
    {
        legs.Feel();
        if (SwimsAshore(now) || GetsOffTheRails(now)) return;
        if (match.Crew.Mood == RobotMood.Stroll)
        {
            if (!legs.IsPausing(now)) Stroll(now);
            return;
        }
        var wish = Rules.Wish(Character);
        var isInHaste = wish is { IsUrgent: true };
        var foe = Rules.IsPeace ? null : NearestFoe();
        Wanted = wish ?? (foe == null ? null : new Wish(foe));
        if (Character.Bag.Count > 0 && Pockets.Use(Character, foe, isInHaste, match)) return;
        if (foe != null && !isInHaste)
        {
            if (foe is CharacterEntity other && (capers.Try(Character, other) || reflexes.DodgeSwing(other, Skill + Craft))) return;
            if (Fight(foe, now)) return;
        }
        if (arms.IsWaiting(foe))
        {
            legs.Halt();
            return;
        }
        if (legs.IsPausing(now)) return;
        if (foe is CharacterEntity && !isInHaste && StepBack(foe, now)) return;
        if (wish == null && Hide(now)) return;

        wish ??= Appetite.Of(Character, foe, match, Craft) ?? Weapon() ?? (Rules.IsPeace ? null : Prey());
        if (wish is { } wanted) GoFor(wanted, now);
        else Stroll(now);
    }

    /// <summary>No way leads through deep water, and nobody can fight there.</summary>
    bool SwimsAshore(long now)
    {
        if (legs.IsStuck || !match.Terrain.IsDeep(Character.Pos)) return false;
        legs.Turn((match.Terrain.Firm(Character.Pos) - Character.Pos) with { Y = 0 }, now);
        return true;
    }

    /// <summary>Monsters don't look, and beginners often don't.</summary>
    bool GetsOffTheRails(long now)
    {
        if (Character.Faction == Const.MonsterFaction) return false;
        if (match.Things.Trains.WayOff(Character) is not { } aside) return false;
        if (Host.Current.Random.NextSingle() >= (1 + Skill) / 2) return false;
        legs.Turn(aside, now);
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
        if (legs.IsAt(grass)) legs.Halt();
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

    /// <summary>
    /// How many of the throws that it is prepared for it gets away from: beginners from none. The best throw so often themselves that
    /// matches would drag on if they were as good at this, too.
    /// </summary>
    float Alertness => Skill * float.Lerp(0.8f, 0.4f, Craft);

    /// <summary>Leaps aside from what is thrown at it, or steps aside when it is out of breath.</summary>
    bool Dodge(long now)
    {
        const int StepsAside = 200;
        const float Room = 2.2f;
        if (Character.Faction == Const.MonsterFaction) return false;
        if (reflexes.WayOff() is not { } aside || Host.Current.Random.NextSingle() >= Alertness) return false;
        if (!legs.IsOpen(aside, Room)) aside = -aside;
        if (!legs.IsOpen(aside, Room)) return false;
        if (!reflexes.Leap(aside)) legs.Turn(aside, now);
        nextThought = now + StepsAside;
        legs.NextCorner = long.MaxValue;
        return true;
    }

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
        if (foe.DistanceTo(Character) > Safe || !legs.IsOpen(away, Step)) return false;
        legs.Turn(away * Step, now);
        return true;
    }

    /// <summary>With empty hands a weapon comes first.</summary>
    Wish? Weapon() => Rules.WeaponFor(Character, WeaponInSight) is { } weapon ? new Wish(weapon, 0.1f) : null;

    // ---- getting about

    void Run(Vector3 goal, long now)
    {
        if (legs.Run(goal, queues: Wanted is { Goal: not CharacterEntity }, now)) Pause(now);
    }

    void Stroll(long now)
    {
        if (legs.Stroll(now)) Pause(now);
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
        if (isCrowded && legs.IsOpen(away, Room)) legs.Turn(away * Room, now);
        else legs.Halt();
        if (Rules.IsPeace && legs.IsStanding) LookAbout(now);
    }

    void Pause(long now)
    {
        legs.Pause(now);
        LookAbout(now);
    }

    void LookAbout(long now)
    {
        if (now < nextPress) return;
        nextPress = now + (int)(Random(300, 1500) * legs.Patience);
        match.Movement.Turn(Character, Vector3.Transform(Space.Forward, Space.Rotation(0, Host.Current.Random.Next(360), 0)));
    }

    static int Random(int from, int to) => Host.Current.Random.Next(from, to);
}
