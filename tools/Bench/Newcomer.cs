using System.Numerics;
using Common;
using Server;

namespace Bench;

/// <summary>
/// A simulated player who has never played before: walks about, now and then hits whoever is near, and stands still
/// while looking for the keys.
/// </summary>
/// <param name="idleFraction">The fraction of the time spent standing still.</param>
sealed class Newcomer(Match match, MatchPlayer me, float idleFraction)
{
    /// <summary>In milliseconds: how long the newcomer stands or walks, the time between two decisions, and between two attacks.</summary>
    const int Spell = 4000, Thought = 300, Blow = 1500;

    const float Sees = 2;

    readonly RobotAttack arms = new(match, me);
    readonly List<long> falls = [], returns = [];
    Vector3 goal;
    long nextSpell, nextThought, nextBlow;
    bool stands, isDown;

    CharacterEntity Toy => me.Character!;

    /// <summary>How often the newcomer was knocked out.</summary>
    public int Falls => falls.Count;

    /// <summary>How many seconds the newcomer stayed up after each return.</summary>
    public IEnumerable<double> Lives => falls.Skip(1).Zip(returns, (fall, back) => (fall - back) / 1000.0);

    public void Step()
    {
        var now = match.Scheduler.Now;
        if (Toy.Health <= 0 != isDown)
        {
            isDown = !isDown;
            (isDown ? falls : returns).Add(now);
        }
        if (isDown || now < nextThought) return;
        nextThought = now + Thought;
        arms.Step(now);
        if (now >= nextSpell)
        {
            nextSpell = now + Spell;
            stands = Host.Current.Random.NextSingle() < idleFraction;
            goal = match.PathFinder.RandomPos();
        }
        if (stands)
        {
            match.Movement.Stop(Toy);
            return;
        }
        if (now >= nextBlow && TryAttack(now)) nextBlow = now + Blow;
        else match.WalkTo(Toy, goal);
    }

    bool TryAttack(long now)
    {
        if (match.Rules.FindEnemies(Toy).NearestTo(Toy) is not { } foe) return false;
        var distance = foe.DistanceTo(Toy);
        return distance < Sees && arms.Attack(foe, distance, now);
    }
}
