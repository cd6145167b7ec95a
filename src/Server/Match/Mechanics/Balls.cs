using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Makes balls roll away when they are hit, and knock over enemies of the toy that hit them. They bounce off walls, and toys that run into
/// one push it along. A lost ball soon reappears at its original position.
/// </summary>
sealed class Balls(Match match)
{
    /// <summary>Minimum speed at which a ball hurts toys, in cells per second.</summary>
    const float MinHitSpeed = 3;

    const float KickDistance = 1.6f, BounceFraction = 0.7f;

    const float KnockoutFlightDistance = 1.6f, LyingToyHalfLength = 0.5f;

    const float RespawnSeconds = 6;

    readonly List<Ball> balls = [.. match.Game.GetEntities<BallEntity>().Select(entity => new Ball(entity))];

    public void Step()
    {
        foreach (var ball in balls)
            if (match.Game.HasEntity(ball.Entity.Id)) Step(ball);
    }

    void Step(Ball ball)
    {
        var entity = ball.Entity;
        if (match.Damage.FindLastBlow(entity) is { } blow && !ReferenceEquals(blow, ball.Blow)) Strike(ball, blow);
        if (entity.SpeedAfter(match.Scheduler.SecondsSince(entity.StartTime)) < MinHitSpeed) Kick(ball);
        if (!entity.Moving)
        {
            MakeRoom(entity);
            return;
        }
        var from = entity.Pos;
        var seconds = match.Scheduler.SecondsSince(entity.StartTime);
        Move(entity, seconds);
        if (match.Terrain.IsDeep(entity.Pos)) RemoveAndRespawn(ball);
        else if (ball.Blow != null && entity.SpeedAfter(seconds) >= MinHitSpeed) HitToysInPath(ball, from);
    }

    void Strike(Ball ball, Blow blow)
    {
        ball.Blow = blow;
        ball.HitToys.Clear();
        var dir = Space.NormalizeOrZero(blow.Dir with { Y = 0 });
        if (dir == Vector3.Zero && blow.Source is { } source) dir = Space.NormalizeOrZero(source.HorizontalOffsetTo(ball.Entity));
        if (dir != Vector3.Zero) Roll(ball.Entity, dir, ball.Entity.BallInfo.Length);
    }

    /// <summary>Pushes the ball when a toy runs into it, judged by where its player sees the toy.</summary>
    void Kick(Ball ball)
    {
        var entity = ball.Entity;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { Health: > 0 } toy || !toy.IsRunning(MyActionType.Move)) continue;
            var offset = (entity.Pos - match.Movement.GetPredictedPos(toy)) with { Y = 0 };
            var isInFront = Vector3.Dot(offset, Space.ToDirection(toy.Rot)) > 0;
            if (!isInFront || offset.Length() > DamageSystem.GetHitRadius(entity) + toy.CharacterInfo.BodyRange) continue;
            ball.Blow = null;
            Roll(entity, Space.NormalizeOrZero(offset), KickDistance);
            return;
        }
    }

    /// <summary>Rolls the ball out from under a toy that has fallen onto it.</summary>
    void MakeRoom(BallEntity entity)
    {
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy || toy.ActionHandler!.Find<DieActionEntity>() is not { } fall) continue;
            var offset = (entity.Pos - toy.Pos - KnockoutFlightDistance * Space.NormalizeOrZero(fall.HitDir)) with { Y = 0 };
            var overlap = DamageSystem.GetHitRadius(entity) + LyingToyHalfLength - offset.Length();
            if (overlap <= 0) continue;
            Roll(entity, offset == Vector3.Zero ? Vector3.UnitX : Space.NormalizeOrZero(offset), overlap);
            return;
        }
    }

    void Move(BallEntity entity, float seconds)
    {
        var nextPos = entity.PositionAfter(seconds);
        entity.Pos = match.Movement.Ground.Move(entity.Pos, nextPos - entity.Pos, DamageSystem.GetHitRadius(entity), match.Game.NavMask);
        var deviation = (entity.Pos - nextPos) with { Y = 0 };
        var remaining = entity.RemainingDistanceAfter(seconds);
        var hasHitWall = deviation.Length() > 0.01f && Vector3.Dot(deviation, entity.Dir) < 0;
        if (remaining <= 0) entity.Moving = false;
        else if (hasHitWall)
            Roll(entity, Space.NormalizeOrZero(Vector3.Reflect(entity.Dir, Space.NormalizeOrZero(deviation))), remaining * BounceFraction);
    }

    /// <summary>Hits the enemies in the ball's path, each only once until the ball is hit again.</summary>
    void HitToysInPath(Ball ball, Vector3 from)
    {
        var entity = ball.Entity;
        var source = ball.Blow!.Source;
        var faction = (source as CharacterEntity)?.Faction;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy || toy.Faction == faction || !match.Damage.CanBeHit(toy)) continue;
            if (CollisionMath.Sweep(from, entity.Pos, toy.Pos, DamageSystem.GetHitRadius(entity) + toy.CharacterInfo.BodyRange) == null)
                continue;
            if (ball.HitToys.Add(toy))
                match.Skills.SpawnAgainst(toy, entity.BallInfo.SkillID, entity.Pos, Space.LookAlong(entity.Dir), source);
        }
    }

    void Roll(BallEntity entity, Vector3 dir, float length)
    {
        entity.Roll(dir, entity.Pos, match.Scheduler.Now, length);
        match.Broadcast(MsgType.GAME_BALL_ROLL, new BallRollMsg
        {
            Id = entity.Id, Dir = dir, Length = length, StartTime = entity.StartTime, StartPos = entity.StartPos,
        });
    }

    void RemoveAndRespawn(Ball ball)
    {
        match.Remove(ball.Entity);
        match.Scheduler.After(RespawnSeconds, "respawn of a ball", () =>
        {
            if (match.Game.End) return;
            if (EntityFactory.Create(match.Game, ball.Entity.Info.ClassId, ball.OriginalPos, Quaternion.Identity) is not BallEntity entity)
                return;
            match.Add(entity);
            (ball.Entity, ball.Blow) = (entity, null);
        });
    }

    sealed class Ball(BallEntity entity)
    {
        public Vector3 OriginalPos { get; } = entity.Pos;
        public BallEntity Entity { get; set; } = entity;

        /// <summary>The hit that set the ball rolling; null if a toy ran into it.</summary>
        public Blow? Blow { get; set; }

        /// <summary>Toys that the ball has hit since then.</summary>
        public HashSet<CharacterEntity> HitToys { get; } = [];
    }
}
