/*
 * Steers one toy of a match by a delayed view of the others. Each call of Step queues where the
 * visible toys are now and takes out the view from six steps ago; every third view leads to a
 * decision. Fight then attacks, flees or walks on, and WalkToNeeded picks the destination. Items,
 * weapons and the player's own position are read without delay.
 */
using System.Numerics;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>
/// A simulated good player, who picks up weapons, steps back after each attack, throws, heals when weak and uses tricks, but sees
/// everything a fifth of a second late.
/// </summary>
sealed class GoodPlayer(Match match, MatchPlayer me) : ISimulatedPlayer
{
    const int ReactionSteps = 6, DecisionSteps = 3;

    const float SightRange = 9;

    const int AttackMilliseconds = 250, RetreatMilliseconds = 800;

    /// <summary>With less health than this, the player is careful and looks for a plaster.</summary>
    const int WeakHealth = 4500;

    readonly RobotAttack attack = new(match, me);
    readonly Queue<Dictionary<int, Vector3>> pastViews = [];
    int steps;
    long retreatEndTime, nextAttackTime;

    CharacterEntity Toy => me.Character!;
    Vector3 ToyPosition => Toy.Pos;

    public void Step()
    {
        var visibleToys = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0 && toy.IsSeenBy(Toy.Faction));
        pastViews.Enqueue(visibleToys.ToDictionary(toy => toy.Id, toy => toy.Pos));
        // The first six calls only fill the queue. After that one view goes in and one comes out
        // per call, even without a decision, so the delay stays constant. The first decision falls
        // on the ninth call.
        if (pastViews.Count <= ReactionSteps) return;
        var view = pastViews.Dequeue();
        steps++;
        if (steps % DecisionSteps != 0 || Toy.Health <= 0 || match.Rules.MustStandStill(Toy)) return;
        var now = match.Scheduler.Now;
        attack.Step(now);
        // Skips enemies that are missing from the old view, so the lookups by id can't fail.
        var enemy = match.Rules.FindEnemies(Toy).Where(other => view.ContainsKey(other.Id))
            .MinBy(other => Vector3.Distance(view[other.Id], ToyPosition));
        if (enemy == null || match.Rules.IsPeace) WalkToNeeded(fallback: Vector3.Zero);
        else Fight(enemy, view[enemy.Id], now);
    }

    /// <param name="position">Where the player sees the enemy.</param>
    void Fight(GameEntity enemy, Vector3 position, long now)
    {
        var distance = Vector3.Distance(position, ToyPosition);
        // Even a weak or retreating player tries to attack first. After an attack at 10000 ms the
        // next can follow from 10250 ms, while the retreat lasts until 10800 ms.
        if (now >= nextAttackTime && TryAttack(enemy, position, distance, now))
        {
            nextAttackTime = now + AttackMilliseconds;
            retreatEndTime = now + RetreatMilliseconds;
            return;
        }
        var shouldRetreat = now < retreatEndTime || Toy.Hp < WeakHealth && FindPlaster() == null;
        if (distance < 3 && shouldRetreat) Flee(position);
        else WalkToNeeded(fallback: position);
    }

    /// <summary>
    /// Stops at the first action that succeeds, so a decision leads to one attack at most.
    /// </summary>
    bool TryAttack(GameEntity enemy, Vector3 position, float distance, long now) =>
        TryUseTrick(position, distance) || attack.Attack(enemy, distance, now) || attack.Throw(enemy, distance, tacticalSkill: 0);

    bool TryUseTrick(Vector3 position, float distance)
    {
        if (SkillInfo.Find(Toy.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return false;
        // A trick with a range of 8 is still used only up to a distance of 3, one with a range of
        // 2 only up to 2.
        if (Toy.Anger < trick.CostAnger || distance > MathF.Min(trick.MaxRange, 3)) return false;
        return match.Buttons.Skill(Toy, 0, Space.LookAlong((position - ToyPosition) with { Y = 0 }), position) == 0;
    }

    void Flee(Vector3 from)
    {
        // A player at x = 5 who sees the enemy at x = 4 heads for x = 7.
        var away = ToyPosition + Space.NormalizeOrZero(ToyPosition - from) * 2;
        if (match.PathFinder.IsSafe(away)) match.WalkStraight(Toy, away);
        else match.WalkTo(Toy, away);
    }

    /// <summary>Goes to what the player needs, to the goal of the mode, or else to the given position.</summary>
    void WalkToNeeded(Vector3 fallback)
    {
        // A weak player without a plaster in range still looks for a weapon.
        var wanted = (Toy.Hp < WeakHealth ? FindPlaster() : null) ?? FindWeapon();
        match.WalkTo(Toy, wanted?.Pos ?? match.Rules.GetRobotGoal(Toy)?.Pos ?? fallback);
    }

    GameEntity? FindPlaster() =>
        Nearest<ItemPassiveBuffEntity>(item => item.ItemPassiveBuffInfo.Hp > 0 && match.Items.IsAvailableFor(Toy, item));

    GameEntity? FindWeapon()
    {
        if (Toy.Weapon > 0) return null;
        return Nearest<WeaponEntity>(weapon => HoldingSystem.IsAvailable(weapon) && match.Rules.CanPickUp(Toy, weapon));
    }

    /// <summary>
    /// Returns null if nothing suitable is within SightRange, and WalkToNeeded relies on that to
    /// try its next choice.
    /// </summary>
    GameEntity? Nearest<T>(Func<T, bool> predicate) where T : GameEntity => match.Game.GetEntities<T>()
        .Where(thing => Vector3.Distance(thing.Pos, ToyPosition) < SightRange && predicate(thing))
        .MinBy(thing => Vector3.Distance(thing.Pos, ToyPosition));
}
