using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>A toy of the first lesson, which does what it is told and nothing else.</summary>
sealed class GuidedToy(Match match, CharacterEntity toy)
{
    /// <summary>A change of course smaller than so many degrees isn't worth a message.</summary>
    const float SameCourse = 8;

    /// <summary>Milliseconds between two blows: slow enough for somebody who has never fought.</summary>
    const int AttackIntervalMilliseconds = 1800;

    const int OwnSpeed = -1;
    const float Near = 0.3f;

    /// <summary>Whoever likes to be hit follows so far, and comes so near.</summary>
    const float ApproachRange = 3, InTouch = 0.9f;

    DriveAiRequest? order;

    /// <summary>
    /// Where it waits for its first order. Whoever is pushed away from there comes back, so that a beginner need not run after him.
    /// </summary>
    Vector3? post = toy.Pos;
    bool wasHit;

    Vector3 heading;
    long nextThought, nextBlow;

    /// <summary>What it is to do until it is told otherwise.</summary>
    public DriveAiRequest? Order
    {
        set
        {
            (order, post) = (value, null);
            Halt();
            toy.RemoveActionProp(OwnSpeed);
            if (value is { SpeedScale: > 0 and < 3 and not 1 and var scale })
                toy.AddActionProp(OwnSpeed, new() { [PropType.SpeedScale] = Formula.Float2Int(scale - 1) });
            (nextThought, nextBlow) = (0, match.Scheduler.Now + AttackIntervalMilliseconds / 2);
        }
    }

    CharacterEntity? Followed => match.Game.Find<CharacterEntity>(order!.FollowEntityId) ?? Nearest;
    CharacterEntity? Nearest => match.Game.GetEntities<CharacterEntity>().Where(other => other.Faction != toy.Faction)
        .MinBy(other => other.DistanceTo(toy));

    public void Step()
    {
        if (toy.Health <= 0 || match.Scheduler.Now < nextThought) return;
        nextThought = match.Scheduler.Now + 150;
        if (post is { } place) Wait(place);
        if (order == null) return;
        var followed = Followed;
        switch (order.Type)
        {
            case AiStrategyType.GuideMove:
                if (Go(order.TargetPos, Near)) Look(Space.ToDirection(Space.NormalizeOrIdentity(order.TargetRot)));
                break;
            case AiStrategyType.GuideTurn:
                if (order.LookFollower && followed != null) Look(followed.Pos - toy.Pos);
                else Look(Space.ToDirection(Space.NormalizeOrIdentity(order.TargetRot)));
                break;
            case AiStrategyType.GuideFollow when followed != null:
                if (Go(followed.Pos + order.Offset, Near) && order.LookFollower) Look(followed.Pos - toy.Pos);
                break;
            case AiStrategyType.GuideThrow when followed != null:
                match.Buttons.Throw(toy, Space.LookAlong(toy.HorizontalOffsetTo(followed)));
                order = null;
                break;
            case AiStrategyType.GuideAttack when followed != null && match.Damage.CanBeHit(followed):
                if (Go(followed.Pos, Reach * 0.8f)) Hit(followed);
                break;
            default:
                Halt();
                break;
        }
    }

    /// <summary>Stands there until it has been hit, and then comes for more: a beginner who doesn't walk would hit nobody.</summary>
    void Wait(Vector3 place)
    {
        wasHit |= toy.Hp < CharacterEntity.FullHp;
        if (wasHit && Nearest is { } friend && Vector3.Distance(friend.Pos, place) < ApproachRange) Go(friend.Pos, InTouch);
        else Go(place, Near);
    }

    float Reach => SkillInfo.Find(match.Holding.HeldWeapon(toy)?.GetSkillId() ?? toy.CharacterInfo.DefSkillId)?.MaxRange ?? 1;

    void Hit(CharacterEntity foe)
    {
        var look = toy.HorizontalOffsetTo(foe);
        Look(look);
        if (match.Scheduler.Now < nextBlow) return;
        nextBlow = match.Scheduler.Now + AttackIntervalMilliseconds;
        match.Buttons.AttackDown(toy, Space.LookAlong(look));
        match.Buttons.AttackUp(toy, Space.LookAlong(look));
    }

    /// <summary>Runs towards a place.</summary>
    /// <returns>Whether it is there.</returns>
    bool Go(Vector3 place, float near)
    {
        if (!float.IsFinite(place.LengthSquared()) || Vector3.Distance(place with { Y = 0 }, toy.Pos with { Y = 0 }) <= near)
        {
            Halt();
            return true;
        }
        var way = match.PathFinder.FindPath(toy.Pos, place);
        var dir = Space.Normal(((way.Count > 1 ? way[0] : place) - toy.Pos) with { Y = 0 });
        var runs = heading != Vector3.Zero && toy.IsRunning(MyActionType.Move);
        if (runs && Space.AngleBetween(heading, dir) < SameCourse) return false;
        heading = match.Movement.Walk(toy, dir) ? dir : Vector3.Zero;
        return false;
    }

    void Look(Vector3 towards)
    {
        var dir = Space.Normal(towards with { Y = 0 });
        var turn = Space.Turn(Space.Yaw(Space.ToDirection(toy.Rot)), Space.Yaw(dir));
        if (dir != Vector3.Zero && MathF.Abs(turn) > SameCourse) match.Movement.Turn(toy, dir);
    }

    void Halt()
    {
        if (heading != Vector3.Zero) match.Movement.Stop(toy);
        heading = Vector3.Zero;
    }
}
