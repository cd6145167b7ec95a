using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Controls a character in the way a child would play. It has a goal and runs there, attacks enemies who come near, and sometimes stops to
/// look around. It moves and presses buttons like a player.
/// </summary>
sealed class RobotBrain(Match match, MatchPlayer player)
{
    const float WeaponSightRange = 8;

    readonly RobotAttack attack = new(match, player);
    readonly AttackPositions attackPositions = new(match, player);
    readonly RobotCarrying carrying = new(match);
    readonly RobotMovement movement = new(match, player);
    readonly RobotDodging dodging = new(match, player);
    RobotHiding? hiding;
    long nextThought, nextPress, stepBackUntil;

    /// <summary>What the robot is trying to reach; null while it strolls.</summary>
    public RobotGoal? CurrentGoal
    {
        get;
        private set
        {
            field = value;
            if (value?.Target is CharacterEntity enemy && enemy.Faction != Character.Faction) Opponent = enemy;
        }
    }

    /// <summary>The enemy that the robot has attacked or chased last.</summary>
    public CharacterEntity? Opponent { get; private set; }

    /// <summary>Whether the robot attacks an enemy or is on its way there.</summary>
    public bool IsAttacking(GameEntity enemy) => CurrentGoal?.Target == enemy && Character.Health > 0;

    CharacterEntity Character => player.Character!;
    ModeRules Rules => match.Rules;

    /// <summary>
    /// Up to <see cref="FastRank"/>, robots react faster with each rank. From there to <see cref="MaxRank"/>, they also fight more and more
    /// tactically.
    /// </summary>
    const int FastRank = 8;
    public const int MaxRank = 12;

    float Skill => Math.Clamp((player.Info.Rank - 1) / (FastRank - 1f), 0, 1);

    /// <summary>How tactically the robot fights: 0 for beginners and most others, 1 for the best.</summary>
    float TacticalSkill => Math.Clamp((player.Info.Rank - FastRank) / (float)(MaxRank - FastRank), 0, 1);

    /// <summary>
    /// Does nothing new. Only takes out the spare weapon if the hand is empty, leaves a box after hiding under it, and throws presents.
    /// </summary>
    public void Rest()
    {
        if (match.Game.Started) attack.Step(match.Scheduler.Now);
    }

    public void Step()
    {
        var now = match.Scheduler.Now;
        var isFree = match.Game.Started && Character.Health > 0 && !Rules.MustStandStill(Character);
        if (isFree && Dodge(now)) return;
        if (now < nextThought && now < movement.NextCornerTime) return;
        // Reaction time, which is never quite the same.
        nextThought = now + Random(100, 200);
        movement.NextCornerTime = long.MaxValue;
        if (match.Game.Started) attack.Step(now);
        if (!match.Game.Started) LookAround(now);
        else if (isFree) Act(now);
        else movement.Halt();
    }

    void Act(long now)
    {
        movement.UpdateStuck();
        if (TrySwimAshore(now) || TryAvoidTrain(now)) return;
        if (match.Robots.Behaviour == RobotBehaviour.Stroll)
        {
            if (!movement.IsPausing(now)) Stroll(now);
            return;
        }
        var goal = Rules.GetRobotGoal(Character);
        var isUrgent = goal is { IsUrgent: true };
        var enemy = Rules.IsPeace ? null : FindNearestEnemy();
        if (Character.Bag.Count > 0 && RobotItems.TryUse(Character, enemy, isUrgent, match)) return;
        if (enemy != null && !isUrgent)
        {
            if (enemy is CharacterEntity other
                && (carrying.TryCarryOrThrow(Character, other) || dodging.DodgeSwing(other, Skill + TacticalSkill)))
                return;
            if (Fight(enemy, now))
            {
                CurrentGoal = new RobotGoal(enemy);
                // Most toys keep running while they strike, so this one must stop in time.
                if (!movement.IsStanding) movement.ThinkAfter(enemy.DistanceTo(Character) - AttackDistance, now);
                return;
            }
        }
        if (attack.IsWaiting(enemy))
        {
            movement.Halt();
            return;
        }
        if (movement.IsPausing(now)) return;
        if (enemy is CharacterEntity && !isUrgent && StepBack(enemy, now)) return;
        if (goal == null && Hide(now)) return;

        goal ??= RobotItemGoals.Find(Character, enemy, match, TacticalSkill) ?? FindWeaponGoal()
            ?? (Rules.IsPeace ? null : FindEnemyGoal());
        CurrentGoal = goal;
        if (goal is { } chosen) Pursue(chosen, now);
        else Stroll(now);
    }

    /// <summary>Leaves deep water, where there are no paths and nobody can fight. Swims past crates and the like on the shore.</summary>
    bool TrySwimAshore(long now)
    {
        var from = Character.Pos;
        if (movement.IsStuck || !match.Terrain.IsDeep(from)) return false;
        var shore = match.Terrain.FindNearestGround(
            from, pos => movement.CanMove(Space.NormalizeOrZero(pos - from), Vector3.Distance(from, pos)));
        movement.Turn((shore - from) with { Y = 0 }, now);
        return true;
    }

    /// <summary>
    /// Moves out of the way of trains, and lets them pass before crossing the rails. Monsters don't look out for trains, and beginners
    /// often don't.
    /// </summary>
    bool TryAvoidTrain(long now)
    {
        const float LookAheadDistance = 1;
        if (Character.Faction == Const.MonsterFaction) return false;
        var trains = match.Mechanics.Trains;
        var escape = trains.FindEscapeDirection(Character);
        var isDangerous = escape != null
            || trains.IsDangerous(Character.Pos + movement.Course * LookAheadDistance, Character.CharacterInfo.BodyRange);
        if (!isDangerous || Host.Current.Random.NextSingle() >= (1 + Skill) / 2) return false;
        if (escape is { } direction) movement.Turn(direction, now);
        else movement.Halt();
        return true;
    }

    void Pursue(RobotGoal goal, long now)
    {
        if (movement.CrateAhead is { } crate && TryBreak(crate, now)) return;
        if (goal.Target is CharacterEntity enemy && enemy.Faction != Character.Faction) Surround(enemy, now);
        else if (Vector3.Distance(goal.Pos, Character.Pos) <= goal.ArrivalDistance) KeepDistance(now);
        else Run(goal.Pos, now);
        if (!goal.IsUrgent && Host.Current.Random.Next(35) == 0 && Host.Current.Random.NextSingle() >= Skill) Pause(now);
    }

    /// <returns>Whether the robot is in tall grass or on its way there.</returns>
    bool Hide(long now)
    {
        hiding ??= new(match, player);
        hiding.Think(now);
        if (hiding.Position is not { } grass) return false;
        if (movement.IsAt(grass)) movement.Halt();
        else Run(grass, now);
        return true;
    }

    // ---- fighting

    GameEntity? FindNearestEnemy() => Rules.FindEnemies(Character).MinBy(other => other.DistanceTo(Character));

    /// <summary>Returns an enemy to chase until they are within reach and not behind a wall.</summary>
    RobotGoal? FindEnemyGoal()
    {
        var target = Rules.FindEnemies(Character).Where(enemy => !Rules.IsAvoided(enemy.Pos))
            .MinBy(enemy => match.Robots.GetWeightedDistance(enemy, Character) - GetWeaknessBonus(enemy));
        if (target == null || match.Terrain.IsDeep(target.Pos)) return null;
        return target is CharacterEntity ? new RobotGoal(target) : new RobotGoal(target, GetAttackDistance(target));
    }

    /// <summary>
    /// Distance from which the robot attacks. It is a little shorter than the range of the weapon, because its target may step back.
    /// </summary>
    float AttackDistance => attack.AttackRange * 0.87f;

    /// <summary>Returns the distance to which the robot must approach an enemy, which is shorter if there is a wall between them.</summary>
    float GetAttackDistance(GameEntity enemy)
    {
        const float TouchDistance = 0.7f;
        var distance = AttackDistance;
        var isBehindWall = enemy.DistanceTo(Character) <= distance && !attack.HasLineOfSight(enemy);
        return isBehindWall ? MathF.Min(distance, TouchDistance) : distance;
    }

    /// <summary>Returns the extra distance, in cells, that a tactical robot goes to attack a weakened enemy.</summary>
    float GetWeaknessBonus(GameEntity enemy) => 4 * TacticalSkill * (1 - enemy.Health / (float)CharacterEntity.FullHp);

    /// <summary>
    /// Probability of dodging a throw that the robot was prepared for; 0 for beginners. The best robots throw so often that matches would
    /// take too long if they were equally good at dodging.
    /// </summary>
    float DodgeProbability => Skill * float.Lerp(0.8f, 0.4f, TacticalSkill);

    /// <summary>Dodges a thrown weapon, or steps aside if there isn't enough energy for that.</summary>
    bool Dodge(long now)
    {
        const int StepAsideMilliseconds = 200;
        const float ClearDistance = 2.2f;
        if (Character.Faction == Const.MonsterFaction) return false;
        if (dodging.FindDodgeDirection() is not { } dir || Host.Current.Random.NextSingle() >= DodgeProbability) return false;
        if (!movement.CanMove(dir, ClearDistance)) dir = -dir;
        if (!movement.CanMove(dir, ClearDistance)) return false;
        if (!dodging.TryDodge(dir)) movement.Turn(dir, now);
        nextThought = now + StepAsideMilliseconds;
        movement.NextCornerTime = long.MaxValue;
        return true;
    }

    /// <summary>Uses the trick, an attack or a throw if it could succeed.</summary>
    bool Fight(GameEntity enemy, long now)
    {
        // Large objects are hit at their edge.
        var distance = enemy.DistanceTo(Character) - (enemy is CharacterEntity ? 0 : DamageSystem.GetHitRadius(enemy));
        if (now < nextPress) return false;
        var hasPressed = UseTrick(enemy, distance) || attack.Attack(enemy, distance, now) || attack.Throw(enemy, distance, TacticalSkill);
        if (hasPressed) PauseAttacks(now);
        return hasPressed;
    }

    bool UseTrick(GameEntity enemy, float distance)
    {
        if (SkillInfo.Find(Character.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return false;
        if (Character.Anger < trick.CostAnger || distance > trick.MaxRange) return false;
        var rot = Space.LookAlong(Character.HorizontalOffsetTo(enemy));
        return match.Buttons.Skill(Character, 0, rot, enemy.Pos) == 0;
    }

    /// <summary>Sets the pause that follows an attack.</summary>
    void PauseAttacks(long now)
    {
        const int SwingMilliseconds = 800, StepBackMilliseconds = 500, HideMilliseconds = 200;
        if (attack.IsHiding)
        {
            // This press only hid the robot under a box, so the pause is short.
            nextPress = now + HideMilliseconds;
            return;
        }
        // Monsters come in a pack, so each of them attacks less often.
        var (longest, shortest) = Character.Faction == Const.MonsterFaction ? (1100, 200) : (850, 150);
        var pause = attack.IsInCombo && Skill > 0 ? 100 : float.Lerp(longest, shortest, Skill) - 100 * TacticalSkill;
        nextPress = now + SwingMilliseconds + (long)(pause * (0.8f + 0.4f * Host.Current.Random.NextSingle()));
        if (Host.Current.Random.NextSingle() < TacticalSkill) stepBackUntil = now + StepBackMilliseconds;
    }

    /// <summary>Steps back after an attack, before the enemy can hit back. Only tactical robots do this.</summary>
    bool StepBack(GameEntity enemy, long now)
    {
        const float SafeDistance = 2.6f, StepDistance = 1.2f;
        if (now >= stepBackUntil) return false;
        if (enemy.DistanceTo(Character) > SafeDistance) return false;
        var away = Space.NormalizeOrZero(enemy.HorizontalOffsetTo(Character));
        foreach (var turn in (float[])[0, 45, -45])
        {
            var dir = Vector3.Transform(away, Space.Rotation(0, turn, 0));
            if (!movement.CanMove(dir, StepDistance)) continue;
            movement.Turn(dir * StepDistance, now);
            return true;
        }
        return false;
    }

    /// <summary>Returns a nearby weapon for a robot that has none.</summary>
    RobotGoal? FindWeaponGoal() => Rules.FindWeapon(Character, WeaponSightRange) is { } weapon ? new RobotGoal(weapon, 0.1f) : null;

    /// <summary>Hits a crate that is in the way.</summary>
    /// <returns>Whether the crate is within reach.</returns>
    bool TryBreak(GameEntity crate, long now)
    {
        var distance = crate.DistanceTo(Character) - DamageSystem.GetHitRadius(crate);
        if (distance > AttackDistance) return false;
        movement.Halt();
        if (now >= nextPress && attack.Attack(crate, distance, now)) PauseAttacks(now);
        return true;
    }

    // ---- movement

    /// <summary>Takes a position around an enemy, or stands still there.</summary>
    void Surround(CharacterEntity enemy, long now)
    {
        const float NearDistance = 1.5f;
        var distance = GetAttackDistance(enemy);
        var isNear = enemy.DistanceTo(Character) < distance + NearDistance;
        var pos = isNear ? attackPositions.Find(enemy, distance) : enemy.Pos;
        // Don't correct the position by a small step unless the enemy is still out of reach.
        var tolerance = enemy.DistanceTo(Character) <= attack.AttackRange ? 0.2f : 0.05f;
        if (Vector3.Distance(pos, Character.Pos) < tolerance) movement.Halt();
        else Run(pos, now);
    }

    void Run(Vector3 goal, long now)
    {
        if (movement.Run(goal, CurrentGoal?.Target, now)) Pause(now);
    }

    void Stroll(long now)
    {
        if (movement.Stroll(now)) Pause(now);
    }

    /// <summary>Stands still at a destination, or makes room for a toy other than the robot's target.</summary>
    void KeepDistance(long now)
    {
        const float StepDistance = 0.95f;
        var nearest = match.Robots.StandingToys.Where(other => other != CurrentGoal?.Target && Spacing.MustMakeRoom(Character, other))
            .NearestTo(Character);
        var away = nearest == null ? Vector3.Zero : Space.NormalizeOrZero(nearest.HorizontalOffsetTo(Character));
        if (nearest != null && movement.CanMove(away, StepDistance)) movement.Turn(away * StepDistance, now);
        else movement.Halt();
        if (Rules.IsPeace && movement.IsStanding) LookAround(now);
    }

    void Pause(long now)
    {
        movement.Pause(now);
        LookAround(now);
    }

    void LookAround(long now)
    {
        if (now < nextPress) return;
        nextPress = now + (int)(Random(300, 1500) * movement.Patience);
        match.Movement.Turn(Character, Vector3.Transform(Space.Forward, Space.Rotation(0, Host.Current.Random.Next(360), 0)));
    }

    static int Random(int from, int to) => Host.Current.Random.Next(from, to);
}
