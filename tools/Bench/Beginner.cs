using Common;
using Server;

namespace Bench;

/// <summary>
/// A simulated player in one of the first matches, who runs to the goal of the mode or the nearest enemy and attacks, but slowly. Picks up
/// weapons only by chance.
/// </summary>
sealed class Beginner(Match match, MatchPlayer me) : ISimulatedPlayer
{
    const int DecisionMilliseconds = 400, AttackMilliseconds = 1300;

    readonly RobotAttack attack = new(match, me);
    long nextDecisionTime, nextAttackTime;

    CharacterEntity Toy => me.Character!;

    public void Step()
    {
        var now = match.Scheduler.Now;
        if (now < nextDecisionTime || Toy.Health <= 0 || match.Rules.MustStandStill(Toy)) return;
        nextDecisionTime = now + DecisionMilliseconds;
        attack.Step(now);
        var enemy = match.Rules.IsPeace ? null : match.Rules.FindEnemies(Toy).NearestTo(Toy);
        if (enemy != null && now >= nextAttackTime && attack.Attack(enemy, enemy.DistanceTo(Toy), now))
            nextAttackTime = now + AttackMilliseconds;
        else match.WalkTo(Toy, match.Rules.GetRobotGoal(Toy)?.Pos ?? enemy?.Pos ?? Toy.Pos);
    }
}
