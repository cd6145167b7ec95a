using Common;

namespace Server;

/// <summary>
/// Moves clockwork machines along their recorded tracks, where they shove toys out of the way. A hit makes a machine hurry for a while, and
/// a broken one is soon replaced.
/// </summary>
sealed class SweepRobots(Match match)
{
    const float HurrySeconds = 2.5f, RespawnSeconds = 8;

    const int ShoveCooldownMilliseconds = 800;

    readonly List<SweepRobot> machines = [.. match.Game.GetEntities<SweepRobotEntity>().Select(entity => new SweepRobot(entity))];

    public void Step()
    {
        foreach (var machine in machines.ToList())
            if (match.Game.HasEntity(machine.Entity.Id)) Move(machine);
            else
            {
                machines.Remove(machine);
                if (machine.Entity.Hp <= 0) match.Scheduler.After(RespawnSeconds, "respawn of a machine", () => Replace(machine.Entity));
            }
    }

    void Move(SweepRobot machine)
    {
        var (entity, now) = (machine.Entity, match.Scheduler.Now);
        if (entity.Hp < machine.Hp) Drive(machine, isHurried: true);
        else if (entity.Speed == 0 || now >= machine.SlowDownTime) Drive(machine, isHurried: false);
        (entity.Pos, entity.Rot) = entity.SampleTrack();
        if (now < machine.NextShoveTime) return;
        foreach (var player in match.Seats.Players)
        {
            if (player.Character is not { Health: > 0 } toy) continue;
            // Players see the machine late and their own toy early, so test the machine where the player saw it.
            var (pos, rot) = entity.SampleTrack(secondsAgo: player.IsRobot ? 0 : player.LeadSeconds);
            if (!CollisionMath.Overlaps(entity.SweepRobotInfo.RtBodyPhyInfo, pos, rot, 1, toy.Pos, toy.CharacterInfo.BodyRange)) continue;
            machine.NextShoveTime = now + ShoveCooldownMilliseconds;
            match.Skills.Spawn(entity.SweepRobotInfo.SkillId, pos, rot, entity);
            return;
        }
    }

    /// <summary>Changes the speed of a machine, which continues from its current position.</summary>
    void Drive(SweepRobot machine, bool isHurried)
    {
        var entity = machine.Entity;
        var speed = isHurried ? entity.SweepRobotInfo.HitSpeed : entity.SweepRobotInfo.Speed;
        (entity.StartAnimTime, entity.StartTime, entity.Speed) = (entity.TrackTime, match.Scheduler.Now, speed);
        machine.Hp = entity.Hp;
        machine.SlowDownTime = isHurried ? match.Scheduler.TimeAfter(HurrySeconds) : null;
        match.Broadcast(MsgType.GAME_SWEEP_ROBOT_RESTART_MOVE, new SweepRobotRestartMoveMsg
        {
            Id = entity.Id, StartTime = entity.StartTime, StartAnimTime = entity.StartAnimTime, Speed = entity.Speed,
        });
    }

    void Replace(SweepRobotEntity broken)
    {
        if (match.Game.End || EntityFactory.Create(match.Game, broken.Info.ClassId, broken.Pos, broken.Rot) is not SweepRobotEntity entity)
            return;
        entity.StartTime = match.Scheduler.Now;
        match.Add(entity);
        machines.Add(new SweepRobot(entity));
    }

    sealed class SweepRobot(SweepRobotEntity entity)
    {
        public SweepRobotEntity Entity => entity;
        public int Hp = entity.Hp;
        public long? SlowDownTime;
        public long NextShoveTime;
    }
}
