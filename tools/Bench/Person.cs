using System.Numerics;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>
/// Plays as a good player does: he arms himself, steps back after each blow, throws, heals when he is weak and uses his trick. He sees
/// everything a fifth of a second late.
/// </summary>
sealed class Person(Match match, MatchPlayer me)
{
    /// <summary>Steps of the match that he sees late, and between two thoughts.</summary>
    const int Late = 6, Thought = 3;

    const float Sight = 9;

    /// <summary>Milliseconds between two blows, and of stepping back after one.</summary>
    const int Blow = 250, StepsBack = 800;

    /// <summary>In health points.</summary>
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
        var foe = match.Rules.Foes(Toy).Where(other => view.ContainsKey(other.Id)).MinBy(other => Vector3.Distance(view[other.Id], Here));
        if (foe == null) GoOn(otherwise: Vector3.Zero);
        else Fight(foe, view[foe.Id], now);
    }

    /// <param name="place">Where he sees the foe.</param>
    void Fight(GameEntity foe, Vector3 place, long now)
    {
        var distance = Vector3.Distance(place, Here);
        if (now >= nextBlow && Strikes(foe, place, distance, now))
        {
            nextBlow = now + Blow;
            backUntil = now + StepsBack;
            return;
        }
        var isAfraid = now < backUntil || Toy.Hp < Weak && Plaster() == null;
        if (distance < 3 && isAfraid) Flee(place);
        else GoOn(otherwise: place);
    }

    bool Strikes(GameEntity foe, Vector3 place, float distance, long now) =>
        UsesTrick(place, distance) || arms.Attack(foe, distance, now) || arms.Throw(foe, distance, craft: 0);

    bool UsesTrick(Vector3 place, float distance)
    {
        if (SkillInfo.Find(Toy.CharacterInfo.SkillList.FirstOrDefault()) is not { } trick) return false;
        if (Toy.Anger < trick.CostAnger || distance > MathF.Min(trick.MaxRange, 3)) return false;
        return match.Buttons.Skill(Toy, 0, Space.LookAlong((place - Here) with { Y = 0 }), place) == 0;
    }

    void Flee(Vector3 from)
    {
        var away = Here + Space.Normal(Here - from) * 2;
        if (match.PathFinder.IsSafe(away)) match.WalkStraight(Toy, away);
        else match.WalkTo(Toy, away);
    }

    /// <summary>Goes for what he needs.</summary>
    void GoOn(Vector3 otherwise)
    {
        var wanted = (Toy.Hp < Weak ? Plaster() : null) ?? Weapon();
        match.WalkTo(Toy, wanted?.Pos ?? otherwise);
    }

    GameEntity? Plaster() => Nearest<ItemPassiveBuffEntity>(item => item.ItemPassiveBuffInfo.Hp > 0 && match.Items.IsAvailableFor(Toy, item));

    GameEntity? Weapon()
    {
        if (Toy.Weapon > 0) return null;
        return Nearest<WeaponEntity>(weapon => HoldingSystem.IsAvailable(weapon) && match.Rules.MayTake(Toy, weapon));
    }

    GameEntity? Nearest<T>(Func<T, bool> isGood) where T : GameEntity => match.Game.GetEntities<T>()
        .Where(thing => Vector3.Distance(thing.Pos, Here) < Sight && isGood(thing))
        .MinBy(thing => Vector3.Distance(thing.Pos, Here));
}
