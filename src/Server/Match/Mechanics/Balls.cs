using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Balls roll off under a blow, and bowl over the enemies of whoever has struck them. They bounce off walls, and whoever runs into one
/// pushes it along. One that is lost is soon back at its place.
/// </summary>
sealed class Balls(Match match)
{
    /// <summary>Slower ones hurt nobody.</summary>
    const float Fast = 3;

    /// <summary>How far running feet push it, and what a wall leaves of its way.</summary>
    const float Push = 1.6f, Rebound = 0.7f;

    /// <summary>How far a blow throws whoever it knocks out, and half of his length as he lies there.</summary>
    const float Thrown = 1.6f, Lying = 0.5f;

    /// <summary>Seconds until a lost one is back.</summary>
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
        if (match.Damage.LastBlow(entity) is { } blow && !ReferenceEquals(blow, ball.Blow)) Strike(ball, blow);
        if (entity.SpeedAfter(match.Scheduler.SecondsSince(entity.StartTime)) < Fast) Kick(ball);
        if (!entity.Moving)
        {
            MakeRoom(entity);
            return;
        }
        var from = entity.Pos;
        var seconds = match.Scheduler.SecondsSince(entity.StartTime);
        Move(entity, seconds);
        if (match.Terrain.IsDeep(entity.Pos)) Lose(ball);
        else if (ball.Blow != null && entity.SpeedAfter(seconds) >= Fast) Bowl(ball, from);
    }

    void Strike(Ball ball, Blow blow)
    {
        ball.Blow = blow;
        ball.Met.Clear();
        var dir = Space.Normal(blow.Dir with { Y = 0 });
        if (dir == Vector3.Zero && blow.Source is { } source) dir = Space.Normal(source.HorizontalOffsetTo(ball.Entity));
        if (dir != Vector3.Zero) Roll(ball.Entity, dir, ball.Entity.BallInfo.Length);
    }

    /// <summary>Somebody runs into it, where he sees himself.</summary>
    void Kick(Ball ball)
    {
        var entity = ball.Entity;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { Health: > 0 } toy || !toy.IsRunning(MyActionType.Move)) continue;
            var way = (entity.Pos - match.Movement.PredictedPos(toy)) with { Y = 0 };
            var isBeforeHim = Vector3.Dot(way, Space.ToDirection(toy.Rot)) > 0;
            if (!isBeforeHim || way.Length() > DamageSystem.HitRadius(entity) + toy.CharacterInfo.BodyRange) continue;
            ball.Blow = null;
            Roll(entity, Space.Normal(way), Push);
            return;
        }
    }

    /// <summary>It rolls out from under whoever has fallen onto it.</summary>
    void MakeRoom(BallEntity entity)
    {
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy || toy.ActionHandler!.Find<DieActionEntity>() is not { } fall) continue;
            var way = (entity.Pos - toy.Pos - Thrown * Space.Normal(fall.HitDir)) with { Y = 0 };
            var missing = DamageSystem.HitRadius(entity) + Lying - way.Length();
            if (missing <= 0) continue;
            Roll(entity, way == Vector3.Zero ? Vector3.UnitX : Space.Normal(way), missing);
            return;
        }
    }

    void Move(BallEntity entity, float seconds)
    {
        var next = entity.PositionAfter(seconds);
        entity.Pos = match.Movement.Ground.Move(entity.Pos, next - entity.Pos, DamageSystem.HitRadius(entity), match.Game.NavMask);
        var off = (entity.Pos - next) with { Y = 0 };
        var left = entity.RemainingDistanceAfter(seconds);
        var isHeldUp = off.Length() > 0.01f && Vector3.Dot(off, entity.Dir) < 0;
        if (left <= 0) entity.Moving = false;
        else if (isHeldUp) Roll(entity, Space.Normal(Vector3.Reflect(entity.Dir, Space.Normal(off))), left * Rebound);
    }

    /// <summary>It hits everybody only once on its way.</summary>
    void Bowl(Ball ball, Vector3 from)
    {
        var entity = ball.Entity;
        var source = ball.Blow!.Source;
        var friends = (source as CharacterEntity)?.Faction;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { } toy || toy.Faction == friends || !match.Damage.CanBeHit(toy)) continue;
            if (CollisionMath.Sweep(from, entity.Pos, toy.Pos, DamageSystem.HitRadius(entity) + toy.CharacterInfo.BodyRange) == null) continue;
            if (ball.Met.Add(toy)) match.Skills.SpawnAgainst(toy, entity.BallInfo.SkillID, entity.Pos, Space.LookAlong(entity.Dir), source);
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

    void Lose(Ball ball)
    {
        match.Remove(ball.Entity);
        match.Scheduler.After(RespawnSeconds, "a lost ball", () =>
        {
            if (match.Game.End) return;
            if (EntityFactory.Create(match.Game, ball.Entity.Info.ClassId, ball.Home, Quaternion.Identity) is not BallEntity entity) return;
            match.Add(entity);
            (ball.Entity, ball.Blow) = (entity, null);
        });
    }

    sealed class Ball(BallEntity entity)
    {
        public Vector3 Home { get; } = entity.Pos;
        public BallEntity Entity { get; set; } = entity;

        /// <summary>What has sent it off; none for feet.</summary>
        public Blow? Blow { get; set; }

        /// <summary>Whom it has hit since.</summary>
        public HashSet<CharacterEntity> Met { get; } = [];
    }
}
