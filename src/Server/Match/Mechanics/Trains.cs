using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Drives trains around their rails, where they knock over toys of all sides. A toy ahead makes a train whistle and hurry. Enough hits stop
/// a train until it has been repaired.
/// </summary>
sealed class Trains(Match match)
{
    const int SlowDownDelayMilliseconds = 1000, HitCooldownMilliseconds = 1000;

    readonly List<Train> trains = [.. match.Game.GetEntities<PatrolSkillEntity>().Select(entity => new Train(entity))];
    readonly List<CharacterEntity> toys = [];

    public void Step()
    {
        if (trains.Count == 0) return;
        toys.Clear();
        foreach (var entity in match.Game.EntityDict.Values)
            if (entity is CharacterEntity toy && match.Damage.CanBeHit(toy)) toys.Add(toy);
        foreach (var train in trains.Where(train => !train.Entity.Die))
            if (train.Entity.Health == 0) BreakDown(train.Entity);
            else Move(train);
    }

    /// <summary>Returns the direction in which a toy can leave the rails before a train reaches it; null if none is near.</summary>
    public Vector3? FindEscapeDirection(CharacterEntity toy)
    {
        foreach (var train in trains)
        {
            if (train.Entity is not { Paused: false } entity || !IsAhead(entity, toy)) continue;
            var side = Space.Rotate(entity.Rot, new(1, 0, 0));
            if (Vector3.Dot(toy.Pos - entity.Pos, side) < 0) side = -side;
            return match.PathFinder.IsSafe(toy.Pos + side) ? side : -side;
        }
        return null;
    }

    /// <summary>Whether a toy at a position would be hit by a train that is there or about to come.</summary>
    public bool IsDangerous(Vector3 pos, float radius)
    {
        foreach (var train in trains)
        {
            if (train.Entity is not { Paused: false } entity) continue;
            foreach (var area in (PhyInfo?[])[entity.PatrolSkillInfo.AttackPhyInfo, entity.PatrolSkillInfo.RushPhyInfo])
                if (CollisionMath.Overlaps(area, entity.Pos, entity.Rot, 1, pos, radius)) return true;
        }
        return false;
    }

    void Move(Train train)
    {
        var (entity, now) = (train.Entity, match.Scheduler.Now);
        (entity.Pos, entity.Rot) = entity.SampleTrack(GetTrackTime(entity));
        foreach (var toy in toys)
            if (IsAhead(entity, toy)) train.SlowDownTime = now + SlowDownDelayMilliseconds;
        var isHurried = now < train.SlowDownTime;
        if (entity.Paused || entity.Rush != isHurried) Drive(entity, isHurried);
        foreach (var toy in toys)
            if (now >= train.NextHitTimes.GetValueOrDefault(toy)) HitIfTouched(train, toy);
    }

    float GetTrackTime(PatrolSkillEntity entity, float secondsAgo = 0) =>
        entity.TrackTimeAfter(match.Scheduler.SecondsSince(entity.StartTime) - secondsAgo);

    static bool IsAhead(PatrolSkillEntity entity, CharacterEntity toy) => entity.Reaches(entity.PatrolSkillInfo.RushPhyInfo, toy);

    /// <summary>
    /// Hits a toy that is in the way. Players see the train late and their own toy early, so the train is tested where the player saw it.
    /// </summary>
    void HitIfTouched(Train train, CharacterEntity toy)
    {
        var entity = train.Entity;
        var info = entity.PatrolSkillInfo;
        var lead = match.Seats.FindPlayer(toy) is { IsRobot: false } player ? player.LeadSeconds : 0;
        var (pos, rot) = lead > 0 ? entity.SampleTrack(GetTrackTime(entity, lead)) : (entity.Pos, entity.Rot);
        if (!CollisionMath.Overlaps(info.AttackPhyInfo, pos, rot, 1, toy.Pos, toy.CharacterInfo.BodyRange)) return;
        train.NextHitTimes[toy] = match.Scheduler.Now + HitCooldownMilliseconds;
        match.Skills.SpawnAgainst(toy, info.SkillId, pos, rot, entity);
    }

    void Drive(PatrolSkillEntity entity, bool isHurried)
    {
        entity.Resume(match.Scheduler.Now, GetTrackTime(entity), isForward: true, isHurried);
        match.Broadcast(MsgType.GAME_PATROL_SKILL_ENTITY_MOVE, new PatrolSkillEntityMoveMsg
        {
            EntityId = entity.Id, StartTime = entity.StartTime, StartTrackTime = entity.StartTrackTime,
            StartForward = entity.StartForward, Rush = entity.Rush,
        });
    }

    void BreakDown(PatrolSkillEntity entity)
    {
        entity.Pause(GetTrackTime(entity));
        (entity.Die, entity.DieTime) = (true, match.Scheduler.Now);
        match.Broadcast(MsgType.GAME_PATROL_SKILL_ENTITY_STOP, new PatrolSkillEntityStopMsg { EntityId = entity.Id });
        match.Broadcast(MsgType.GAME_PATROL_SKILL_ENTITY_DIE, new PatrolSkillEntityDieMsg { EntityId = entity.Id });
        match.Scheduler.After(entity.PatrolSkillInfo.DieTime, "repair of a train", () => Drive(entity, isHurried: false));
    }

    sealed class Train
    {
        public Train(PatrolSkillEntity entity)
        {
            Entity = entity;
            // The train waits until the match begins.
            (entity.StartForward, entity.Hp) = (true, CharacterEntity.FullHp);
            entity.Pause(0);
            (entity.Pos, entity.Rot) = entity.SampleTrack(0);
        }

        public PatrolSkillEntity Entity { get; }
        public long SlowDownTime { get; set; }
        public Dictionary<CharacterEntity, long> NextHitTimes { get; } = [];
    }
}
