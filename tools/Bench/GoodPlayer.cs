using System.Numerics;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>
/// A simulated good player, who picks up weapons, steps back after each attack, throws, heals when weak and uses tricks, but sees
/// everything a fifth of a second late.
/// </summary>
sealed class GoodPlayer(Match match, MatchPlayer me)
{
    /// <summary>In steps of the match: how late the player sees everything, and the time between two decisions.</summary>
    const int Late = 6, Thought = 3;

    const float Sight = 9;

    /// <summary>In milliseconds: the time between two attacks, and how long the player steps back after one.</summary>
    const int Blow = 250, StepsBack = 800;

    /// <summary>In health points. With less, the player is careful and looks for a plaster.</summary>
    const int Weak = 4500;

    readonly RobotAttack arms = new(match, me);
    readonly Queue<Dictionary<int, Vector3>> seen = [];
    int steps;
    long backUntil, nextBlow;

    CharacterEntity Toy => me.Character!;
    Vector3 Here => Toy.Pos;

    public void Step()
    {
        var shown = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0 && toy.IsSeenBy(Toy.Faction));
        seen.Enqueue(shown.ToDictionary(toy => toy.Id, toy => toy.Pos));
        if (seen.Count <= Late) return;
        var view = seen.Dequeue();
        steps++;
        if (steps % Thought != 0 || Toy.Health <= 0) return;
        var now = match.Scheduler.Now;
        arms.Step(now);
        var foe = match.Rules.FindEnemies(Toy).Where(other => view.ContainsKey(other.Id)).MinBy(other => Vector3.Distance(view[other.Id], Here));
        if (foe == null) WalkToNeeded(fallback: Vector3.Zero);
        else Fight(foe, view[foe.Id], now);
    }

    /// <param name="position">Where the player sees the foe.</param>
    void Fight(GameEntity foe, Vector3 position, long now)
    {
        var distance = Vector3.Distance(position, Here);
        if (now >= nextBlow && TryAttack(foe, position, distance, now))
        {
            nextBlow = now + Blow;
            backUntil = now + StepsBack;
            return;
        }
        var isAfraid = now < backUntil || Toy.Hp < Weak && FindPlaster() == null;
        if (distance < 3 && isAfraid) Flee(position);
        else WalkToNeeded(fallback: position);
    }

    bool TryAttack(GameEntity foe, Vector3 position, float distance, long now) =>
        TryUseTrick(position, distance) || arms.Attack(foe, distance, now) || arms.Throw(foe, distance, tacticalSkill: 0);

    bool TryUseTrick(Vector3 position, float distance)
    {
        if (SkillInfo.Find(Toy.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return false;
        if (Toy.Anger < trick.CostAnger || distance > MathF.Min(trick.MaxRange, 3)) return false;
        return match.Buttons.Skill(Toy, 0, Space.LookAlong((position - Here) with { Y = 0 }), position) == 0;
    }

    void Flee(Vector3 from)
    {
        var away = Here + Space.NormalizeOrZero(Here - from) * 2;
        if (match.PathFinder.IsSafe(away)) match.WalkStraight(Toy, away);
        else match.WalkTo(Toy, away);
    }

    /// <summary>Goes to what the player needs, or else to the given position.</summary>
    void WalkToNeeded(Vector3 fallback)
    {
        var wanted = (Toy.Hp < Weak ? FindPlaster() : null) ?? FindWeapon();
        match.WalkTo(Toy, wanted?.Pos ?? fallback);
    }

    GameEntity? FindPlaster() =>
        Nearest<ItemPassiveBuffEntity>(item => item.ItemPassiveBuffInfo.Hp > 0 && match.Items.IsAvailableFor(Toy, item));

    GameEntity? FindWeapon()
    {
        if (Toy.Weapon > 0) return null;
        return Nearest<WeaponEntity>(weapon => HoldingSystem.IsAvailable(weapon) && match.Rules.CanPickUp(Toy, weapon));
    }

    GameEntity? Nearest<T>(Func<T, bool> predicate) where T : GameEntity => match.Game.GetEntities<T>()
        .Where(thing => Vector3.Distance(thing.Pos, Here) < Sight && predicate(thing))
        .MinBy(thing => Vector3.Distance(thing.Pos, Here));
}
