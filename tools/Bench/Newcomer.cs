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
    const int ActivityMilliseconds = 4000, DecisionMilliseconds = 300, AttackMilliseconds = 1500;

    const float SightRange = 2;

    readonly RobotAttack attack = new(match, me);
    readonly List<long> fallTimes = [], returnTimes = [];
    Vector3 goal;
    long nextActivityTime, nextDecisionTime, nextAttackTime;
    bool isIdle, isDown;

    CharacterEntity Toy => me.Character!;

    /// <summary>How often the newcomer was knocked out.</summary>
    public int Falls => fallTimes.Count;

    /// <summary>How many seconds the newcomer stayed up after each return.</summary>
    public IEnumerable<double> Lives => fallTimes.Skip(1).Zip(returnTimes, (fall, back) => (fall - back) / 1000.0);

    public void Step()
    {
        var now = match.Scheduler.Now;
        if (Toy.Health <= 0 != isDown)
        {
            isDown = !isDown;
            (isDown ? fallTimes : returnTimes).Add(now);
        }
        if (isDown || now < nextDecisionTime) return;
        nextDecisionTime = now + DecisionMilliseconds;
        attack.Step(now);
        if (now >= nextActivityTime)
        {
            nextActivityTime = now + ActivityMilliseconds;
            isIdle = Host.Current.Random.NextSingle() < idleFraction;
            goal = match.PathFinder.GetRandomPos();
        }
        if (isIdle)
        {
            match.Movement.Stop(Toy);
            return;
        }
        if (now >= nextAttackTime && TryAttack(now)) nextAttackTime = now + AttackMilliseconds;
        else match.WalkTo(Toy, goal);
    }

    bool TryAttack(long now)
    {
        if (match.Rules.FindEnemies(Toy).NearestTo(Toy) is not { } enemy) return false;
        var distance = enemy.DistanceTo(Toy);
        return distance < SightRange && attack.Attack(enemy, distance, now);
    }
}
