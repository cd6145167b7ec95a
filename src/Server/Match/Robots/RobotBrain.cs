using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Steers a character as a child would: it wants something, runs there, hits whoever comes near, and now and then looks about. It moves and
/// presses the same buttons as a player.
/// </summary>
sealed class RobotBrain(Match match, MatchPlayer me)
{
    const float WeaponInSight = 8;

    readonly RobotAttack attack = new(match, me);
    readonly RobotCarrying carrying = new(match);
    readonly RobotMovement movement = new(match, me);
    readonly RobotDodging dodging = new(match, me);
    RobotHiding? hiding;
    long nextThought, nextPress, backUntil;

    /// <summary>What it is after; none when it strolls.</summary>
    public RobotGoal? CurrentGoal { get; private set; }

    CharacterEntity Character => me.Character!;
    ModeRules Rules => match.Rules;

    /// <summary>
    /// Up to the first of these ranks robots react faster and faster. From there to the best they also fight with more and more thought.
    /// </summary>
    const int FastRank = 8;
    public const int MaxRank = 12;

    float Skill => Math.Clamp((me.Info.Rank - 1) / (FastRank - 1f), 0, 1);

    /// <summary>How much thought is in it: 0 for beginners and most others, 1 for the best.</summary>
    float TacticalSkill => Math.Clamp((me.Info.Rank - FastRank) / (float)(MaxRank - FastRank), 0, 1);

    /// <summary>Does nothing new, but lets go of what it still holds.</summary>
    public void Rest()
    {
        if (match.Game.Started) attack.Step(match.Scheduler.Now);
    }

    public void Step()
    {
        var now = match.Scheduler.Now;
        var isFree = match.Game.Started && Character.Health > 0 && !Rules.Stays(Character);
        if (isFree && Dodge(now)) return;
        if (now < nextThought && now < movement.NextCorner) return;
        // Nobody reacts at once, nor always equally fast.
        nextThought = now + Random(100, 200);
        movement.NextCorner = long.MaxValue;
        if (match.Game.Started) attack.Step(now);
        if (!match.Game.Started) LookAbout(now);
        else if (isFree) Act(now);
        else movement.Halt();
    }

    void Act(long now)
    {
        movement.UpdateStuck();
        if (SwimsAshore(now) || GetsOffTheRails(now)) return;
        if (match.Robots.Behaviour == RobotBehaviour.Stroll)
        {
            if (!movement.IsPausing(now)) Stroll(now);
            return;
        }
        var wish = Rules.GetRobotGoal(Character);
        var isInHaste = wish is { IsUrgent: true };
        var foe = Rules.IsPeace ? null : NearestFoe();
        CurrentGoal = wish ?? (foe == null ? null : new RobotGoal(foe));
        if (Character.Bag.Count > 0 && RobotItems.TryUse(Character, foe, isInHaste, match)) return;
        if (foe != null && !isInHaste)
        {
            if (foe is CharacterEntity other && (carrying.Try(Character, other) || dodging.DodgeSwing(other, Skill + TacticalSkill))) return;
            if (Fight(foe, now)) return;
        }
        if (attack.IsWaiting(foe))
        {
            movement.Halt();
            return;
        }
        if (movement.IsPausing(now)) return;
        if (foe is CharacterEntity && !isInHaste && StepBack(foe, now)) return;
        if (wish == null && Hide(now)) return;

        wish ??= RobotItemGoals.Find(Character, foe, match, TacticalSkill) ?? Weapon() ?? (Rules.IsPeace ? null : FindEnemyGoal());
        if (wish is { } wanted) GoFor(wanted, now);
        else Stroll(now);
    }

    /// <summary>No way leads through deep water, and nobody can fight there.</summary>
    bool SwimsAshore(long now)
    {
        if (movement.IsStuck || !match.Terrain.IsDeep(Character.Pos)) return false;
        movement.Turn((match.Terrain.NearestGround(Character.Pos) - Character.Pos) with { Y = 0 }, now);
        return true;
    }

    /// <summary>Monsters don't look, and beginners often don't.</summary>
    bool GetsOffTheRails(long now)
    {
        if (Character.Faction == Const.MonsterFaction) return false;
        if (match.Mechanics.Trains.FindEscapeDirection(Character) is not { } aside) return false;
        if (Host.Current.Random.NextSingle() >= (1 + Skill) / 2) return false;
        movement.Turn(aside, now);
        return true;
    }

    void GoFor(RobotGoal wanted, long now)
    {
        CurrentGoal = wanted;
        if (Vector3.Distance(wanted.Pos, Character.Pos) <= wanted.Near) KeepRoom(now);
        else Run(wanted.Pos, now);
        if (!wanted.IsUrgent && Host.Current.Random.Next(35) == 0 && Host.Current.Random.NextSingle() >= Skill) Pause(now);
    }

    /// <returns>Whether it sits in tall grass, or is on its way there.</returns>
    bool Hide(long now)
    {
        hiding ??= new(match, me);
        hiding.Think(now);
        if (hiding.Place is not { } grass) return false;
        if (movement.IsAt(grass)) movement.Halt();
        else Run(grass, now);
        return true;
    }

    // ---- fighting

    GameEntity? NearestFoe() => Rules.Foes(Character).MinBy(other => other.DistanceTo(Character));

    /// <summary>Whom to run after: until it can hit him, which it can't through a wall.</summary>
    RobotGoal? FindEnemyGoal()
    {
        const float Beside = 0.7f;
        var prey = Rules.Foes(Character).Where(foe => !Rules.Shuns(foe.Pos))
            .MinBy(foe => match.Robots.WeightedDistance(foe, Character) - WeaknessBonus(foe));
        if (prey == null || match.Terrain.IsDeep(prey.Pos)) return null;
        var near = attack.AttackRange * 0.8f;
        var isBehindWall = prey.DistanceTo(Character) <= near && !attack.HasLineOfSight(prey);
        return new RobotGoal(prey, isBehindWall ? MathF.Min(near, Beside) : near);
    }

    /// <summary>Who fights with thought goes so many cells farther for somebody weak: everybody has seen his bar.</summary>
    float WeaknessBonus(GameEntity foe) => 4 * TacticalSkill * (1 - foe.Health / (float)CharacterEntity.FullHp);

    /// <summary>
    /// How many of the throws that it is prepared for it gets away from: beginners from none. The best throw so often themselves that
    /// matches would drag on if they were as good at this, too.
    /// </summary>
    float Alertness => Skill * float.Lerp(0.8f, 0.4f, TacticalSkill);

    /// <summary>Leaps aside from what is thrown at it, or steps aside when it is out of breath.</summary>
    bool Dodge(long now)
    {
        const int StepsAside = 200;
        const float Room = 2.2f;
        if (Character.Faction == Const.MonsterFaction) return false;
        if (dodging.FindDodgeDirection() is not { } aside || Host.Current.Random.NextSingle() >= Alertness) return false;
        if (!movement.CanMove(aside, Room)) aside = -aside;
        if (!movement.CanMove(aside, Room)) return false;
        if (!dodging.Leap(aside)) movement.Turn(aside, now);
        nextThought = now + StepsAside;
        movement.NextCorner = long.MaxValue;
        return true;
    }

    /// <summary>Presses a button if that promises something.</summary>
    bool Fight(GameEntity foe, long now)
    {
        // Large things are hit at their edge.
        var distance = foe.DistanceTo(Character) - (foe is CharacterEntity ? 0 : DamageSystem.HitRadius(foe));
        if (now < nextPress) return false;
        var hasPressed = UseTrick(foe, distance) || attack.Attack(foe, distance, now) || attack.Throw(foe, distance, TacticalSkill);
        if (hasPressed) PauseAttacks(now);
        return hasPressed;
    }

    bool UseTrick(GameEntity foe, float distance)
    {
        if (SkillInfo.Find(Character.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return false;
        if (Character.Anger < trick.CostAnger || distance > trick.MaxRange) return false;
        var look = Space.LookAlong(Character.HorizontalOffsetTo(foe));
        return match.Buttons.Skill(Character, 0, look, foe.Pos) == 0;
    }

    /// <summary>A breath after each attack.</summary>
    void PauseAttacks(long now)
    {
        const int Swing = 800, StepsBack = 400, Hiding = 200;
        if (attack.IsHiding)
        {
            // It has only slipped under its box.
            nextPress = now + Hiding;
            return;
        }
        var breath = attack.IsInCombo && Skill > 0 ? 100 : float.Lerp(1100, 200, Skill) - 100 * TacticalSkill;
        nextPress = now + Swing + (long)(breath * (0.8f + 0.4f * Host.Current.Random.NextSingle()));
        if (Host.Current.Random.NextSingle() < TacticalSkill) backUntil = now + StepsBack;
    }

    /// <summary>Who knows how to fight is out of reach before he is hit back.</summary>
    bool StepBack(GameEntity foe, long now)
    {
        const float Safe = 2.6f, Step = 1.2f;
        if (now >= backUntil) return false;
        var away = Space.Normal(foe.HorizontalOffsetTo(Character));
        if (foe.DistanceTo(Character) > Safe || !movement.CanMove(away, Step)) return false;
        movement.Turn(away * Step, now);
        return true;
    }

    /// <summary>With empty hands a weapon comes first.</summary>
    RobotGoal? Weapon() => Rules.WeaponFor(Character, WeaponInSight) is { } weapon ? new RobotGoal(weapon, 0.1f) : null;

    // ---- getting about

    void Run(Vector3 goal, long now)
    {
        if (movement.Run(goal, queues: CurrentGoal is { Target: not CharacterEntity }, now)) Pause(now);
    }

    void Stroll(long now)
    {
        if (movement.Stroll(now)) Pause(now);
    }

    /// <summary>Stands, unless somebody stands too near whom it isn't after: in a heap nobody could tell who hits whom.</summary>
    void KeepRoom(long now)
    {
        const float Room = 0.95f;
        var nearest = match.Game.GetEntities<CharacterEntity>()
            .Where(other => other != Character && other != CurrentGoal?.Target && other.Health > 0)
            .NearestTo(Character);
        var off = nearest == null ? Vector3.Zero : nearest.HorizontalOffsetTo(Character);
        var isCrowded = nearest != null && off.Length() < Room;
        var away = Space.Normal(off);
        if (isCrowded && movement.CanMove(away, Room)) movement.Turn(away * Room, now);
        else movement.Halt();
        if (Rules.IsPeace && movement.IsStanding) LookAbout(now);
    }

    void Pause(long now)
    {
        movement.Pause(now);
        LookAbout(now);
    }

    void LookAbout(long now)
    {
        if (now < nextPress) return;
        nextPress = now + (int)(Random(300, 1500) * movement.Patience);
        match.Movement.Turn(Character, Vector3.Transform(Space.Forward, Space.Rotation(0, Host.Current.Random.Next(360), 0)));
    }

    static int Random(int from, int to) => Host.Current.Random.Next(from, to);
}
