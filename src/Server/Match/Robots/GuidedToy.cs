using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>A character in the tutorial that only follows orders.</summary>
sealed class GuidedToy(Match match, CharacterEntity toy)
{
    /// <summary>Changes of direction by fewer degrees than this aren't worth a message.</summary>
    const float MinTurnDegrees = 8;

    /// <summary>Milliseconds between two attacks, which is slow enough for a beginner.</summary>
    const int AttackIntervalMilliseconds = 1800;

    const int SpeedPropKey = -1;
    const float ArrivalDistance = 0.3f;

    const float ApproachRange = 3, ApproachStopDistance = 0.9f;

    DriveAiRequest? order;

    /// <summary>
    /// Position at which the toy waits for its first order. If it is pushed away it returns, so that beginners don't have to chase it.
    /// </summary>
    Vector3? post = toy.Pos;
    bool wasHit;

    Vector3 heading;
    long nextThought, nextAttack;

    /// <summary>What the toy does until it gets another order.</summary>
    public DriveAiRequest? Order
    {
        set
        {
            (order, post) = (value, null);
            Halt();
            toy.RemoveActionProp(SpeedPropKey);
            if (value is { SpeedScale: > 0 and < 3 and not 1 and var scale })
                toy.AddActionProp(SpeedPropKey, new() { [PropType.SpeedScale] = Formula.Float2Int(scale - 1) });
            (nextThought, nextAttack) = (0, match.Scheduler.Now + AttackIntervalMilliseconds / 2);
        }
    }

    CharacterEntity? FollowTarget => match.Game.Find<CharacterEntity>(order!.FollowEntityId) ?? NearestEnemy;
    CharacterEntity? NearestEnemy => match.Game.GetEntities<CharacterEntity>().Where(other => other.Faction != toy.Faction)
        .MinBy(other => other.DistanceTo(toy));

    public void Step()
    {
        if (toy.Health <= 0 || match.Scheduler.Now < nextThought) return;
        nextThought = match.Scheduler.Now + 150;
        if (post is { } pos) Wait(pos);
        if (order == null) return;
        var target = FollowTarget;
        switch (order.Type)
        {
            case AiStrategyType.GuideMove:
                if (MoveTo(order.TargetPos, ArrivalDistance)) TurnTowards(Space.ToDirection(Space.NormalizeOrIdentity(order.TargetRot)));
                break;
            case AiStrategyType.GuideTurn:
                if (order.LookFollower && target != null) TurnTowards(target.Pos - toy.Pos);
                else TurnTowards(Space.ToDirection(Space.NormalizeOrIdentity(order.TargetRot)));
                break;
            case AiStrategyType.GuideFollow when target != null:
                if (MoveTo(target.Pos + order.Offset, ArrivalDistance) && order.LookFollower) TurnTowards(target.Pos - toy.Pos);
                break;
            case AiStrategyType.GuideThrow when target != null:
                match.Buttons.Throw(toy, Space.LookAlong(toy.HorizontalOffsetTo(target)));
                order = null;
                break;
            case AiStrategyType.GuideAttack when target != null && match.Damage.CanBeHit(target):
                if (MoveTo(target.Pos, AttackRange * 0.8f)) Attack(target);
                break;
            default:
                Halt();
                break;
        }
    }

    /// <summary>
    /// Waits at a position until the toy is hit, and then comes closer. Otherwise a beginner who doesn't move would never hit anybody.
    /// </summary>
    void Wait(Vector3 pos)
    {
        wasHit |= toy.Hp < CharacterEntity.FullHp;
        if (wasHit && NearestEnemy is { } enemy && Vector3.Distance(enemy.Pos, pos) < ApproachRange)
            MoveTo(enemy.Pos, ApproachStopDistance);
        else MoveTo(pos, ArrivalDistance);
    }

    float AttackRange => SkillInfo.Find(match.Holding.GetHeldWeapon(toy)?.GetSkillId() ?? toy.CharacterInfo.DefSkillId)?.MaxRange ?? 1;

    void Attack(CharacterEntity target)
    {
        var direction = toy.HorizontalOffsetTo(target);
        TurnTowards(direction);
        if (match.Scheduler.Now < nextAttack) return;
        nextAttack = match.Scheduler.Now + AttackIntervalMilliseconds;
        match.Buttons.AttackDown(toy, Space.LookAlong(direction));
        match.Buttons.AttackUp(toy, Space.LookAlong(direction));
    }

    /// <returns>Whether the toy has arrived.</returns>
    bool MoveTo(Vector3 pos, float maxDistance)
    {
        if (!float.IsFinite(pos.LengthSquared()) || Vector3.Distance(pos with { Y = 0 }, toy.Pos with { Y = 0 }) <= maxDistance)
        {
            Halt();
            return true;
        }
        var path = match.PathFinder.FindPath(toy.Pos, pos);
        var dir = Space.NormalizeOrZero(((path.Count > 1 ? path[0] : pos) - toy.Pos) with { Y = 0 });
        var isRunning = heading != Vector3.Zero && toy.IsRunning(MyActionType.Move);
        if (isRunning && Space.AngleBetween(heading, dir) < MinTurnDegrees) return false;
        heading = match.Movement.Walk(toy, dir) ? dir : Vector3.Zero;
        return false;
    }

    void TurnTowards(Vector3 direction)
    {
        var dir = Space.NormalizeOrZero(direction with { Y = 0 });
        var turn = Space.DeltaAngle(Space.Yaw(Space.ToDirection(toy.Rot)), Space.Yaw(dir));
        if (dir != Vector3.Zero && MathF.Abs(turn) > MinTurnDegrees) match.Movement.Turn(toy, dir);
    }

    void Halt()
    {
        if (heading != Vector3.Zero) match.Movement.Stop(toy);
        heading = Vector3.Zero;
    }
}
