using System.Numerics;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>
/// Plays as a good player does: he arms himself, steps back after each blow, throws, heals when he is weak and uses his trick. He sees everything
/// a fifth of a second late.
/// </summary>
sealed class Person(Match match, MatchPlayer me)
{
    /// <summary>Steps of the match that he sees late, and between two thoughts.</summary>
    const int Late = 6, Thought = 3;

    const float Near = 0.35f, Sight = 9, StepsBack = 0.8f;
    const int Weak = 4500;

    readonly Arms arms = new(match, me);
    readonly Queue<Dictionary<int, Vector3>> seen = [];
    int steps;
    long backUntil, nextBlow;

    CharacterEntity Toy => me.Character!;
    Vector3 Here => Toy.Pos;

    public void Step()
    {
        seen.Enqueue(match.Game.EntityDict.Values.OfType<CharacterEntity>().Where(toy => toy.Health > 0 && toy.IsSeenBy(Toy.Faction)).ToDictionary(toy => toy.Id, toy => toy.Pos));
        if (seen.Count <= Late) return;
        var view = seen.Dequeue();
        if (++steps % Thought != 0 || Toy.Health <= 0) return;
        var now = match.Agenda.Now;
        arms.Step(now);
        var foe = match.Rules.Foes(Toy).Where(other => view.ContainsKey(other.Id)).MinBy(other => Vector3.Distance(view[other.Id], Here));
        var distance = foe == null ? float.MaxValue : Vector3.Distance(view[foe.Id], Here);
        if (foe != null && now >= nextBlow && Strikes(foe, view[foe.Id], distance, now))
        {
            (nextBlow, backUntil) = (now + 250, now + (long)(StepsBack * 1000));
            return;
        }
        if (foe != null && distance < 3 && (now < backUntil || Toy.Hp < Weak && Plaster() == null)) Go(Here + Space.Normal(Here - view[foe.Id]) * 2, isStraight: true);
        else if (((Toy.Hp < Weak ? Plaster() : null) ?? Weapon()) is { } thing) Go(thing.Pos);
        else if (foe != null) Go(view[foe.Id]);
        else Go(Vector3.Zero);
    }

    bool Strikes(GameEntity foe, Vector3 place, float distance, long now)
    {
        var trick = GameEntityManager.Instance.GetEntityInfo(Toy.CharacterInfo.SkillList.FirstOrDefault()) as SkillInfo;
        if (trick != null && Toy.Anger >= trick.CostAnger && distance <= MathF.Min(trick.MaxRange, 3) && match.Buttons.Skill(Toy, 0, Space.Look((place - Here) with { Y = 0 }), place) == 0) return true;
        return arms.Attack(foe, distance, now) || arms.Throw(foe, distance, craft: 0);
    }

    GameEntity? Plaster() => Nearest<ItemPassiveBuffEntity>(item => item.ItemPassiveBuffInfo.Hp > 0 && match.Items.IsThereFor(Toy, item));
    GameEntity? Weapon() => Toy.Weapon > 0 ? null : Nearest<WeaponEntity>(weapon => Hands.IsLoose(weapon) && match.Rules.MayTake(Toy, weapon));

    GameEntity? Nearest<T>(Func<T, bool> isGood) where T : GameEntity => match.Game.EntityDict.Values.OfType<T>()
        .Where(thing => Vector3.Distance(thing.Pos, Here) < Sight && isGood(thing)).MinBy(thing => Vector3.Distance(thing.Pos, Here));

    void Go(Vector3 goal, bool isStraight = false)
    {
        if (isStraight && !match.Paths.IsSafe(goal)) isStraight = false;
        var next = isStraight ? goal : match.Paths.Find(Here, goal).SkipWhile(corner => Vector3.Distance(corner, Here) < Near).FirstOrDefault(goal);
        if (Vector3.Distance(next, Here) < Near) match.Movement.Stop(Toy);
        else match.Movement.Walk(Toy, Space.Normal((next - Here) with { Y = 0 }));
    }
}
