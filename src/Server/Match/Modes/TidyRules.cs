using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Waves of cleaning monsters try to tidy away the toys' box. The toys win if the box survives all waves.</summary>
sealed class TidyRules(Match match) : ModeRules(match)
{
    /// <summary>Monsters with at least this much health are bosses, which can't be pushed or stunned.</summary>
    const int BossMinHealth = 500;

    /// <summary>Monsters attack toys within this distance, and the box if there are none.</summary>
    const float AggroRange = 3;

    /// <summary>Seconds between the announcement of a wave and its first monster, which the announcement would otherwise hide.</summary>
    const float WaveDelaySeconds = 2;

    /// <summary>How long a knocked-out monster stays visible, in seconds.</summary>
    const float RemoveDelaySeconds = 2;

    /// <summary>
    /// The winning side when the toys lose. The number of the monsters' own side doesn't fit into the message with the result.
    /// </summary>
    const int MonsterWinSide = 1;

    GameEntity? box;
    List<Vector3> cratePositions = [];
    int pendingMonsterCount;
    bool isWaveActive;

    GameInfoMonsterDefence Info => (GameInfoMonsterDefence)Game.Info;
    int Wave { get => ((GameMonsterDefence)Game).BatchIndex; set => ((GameMonsterDefence)Game).BatchIndex = value; }
    IEnumerable<CharacterEntity> Monsters => Toys.Where(IsMonster);

    static bool IsMonster(GameEntity entity) => entity is CharacterEntity { Faction: Const.MonsterFaction };

    static bool IsBoss(CharacterEntity monster) => monster.GetProp(PropType.MaxHp) >= BossMinHealth;

    public override void Begin()
    {
        box = Game.EntityDict.Values.First(entity => entity.Info.ClassId == ClassIds.ToyBox);
        cratePositions = [.. Game.EntityDict.Values.Where(entity => entity.Info.ClassId == ClassIds.WoodenBox).Select(crate => crate.Pos)];
        ScheduleWave(0);
    }

    public override void Step()
    {
        if (box == null) return;
        if (!Game.HasEntity(box.Id)) Match.Complete(MonsterWinSide);
        else if (isWaveActive && pendingMonsterCount == 0 && !Monsters.Any()) EndWave();
    }

    void ScheduleWave(int wave) => Match.Scheduler.After(Info.BatchInfos[wave].Delay, "start of a wave", () =>
    {
        (Wave, isWaveActive) = (wave, true);
        Match.Broadcast(MsgType.GAME_MONSTER_DEFENCE_BATCH, new MonsterDefenceBatchMsg { BatchIndex = wave });
        foreach (var point in Info.EntityList.Where(point => point.Tag == Info.BatchInfos[wave].MonsterSpawnerTag))
            if (GameEntityManager.Instance.GetEntityInfo(point.ClassId) is MonsterSpawnInfo spawn) SpawnMonsters(spawn, point.Pos);
    });

    /// <summary>Makes monsters appear one after the other at a spawn point.</summary>
    void SpawnMonsters(MonsterSpawnInfo spawn, Vector3 pos)
    {
        var monsters = spawn.MonsterIds.Zip(spawn.Weights).SelectMany(kind => Enumerable.Repeat(kind.First, kind.Second));
        foreach (var (index, classId) in monsters.Index())
        {
            pendingMonsterCount++;
            Match.Scheduler.After(WaveDelaySeconds + index * spawn.Interval, "spawn of a monster", () =>
            {
                pendingMonsterCount--;
                if (!Game.End) SpawnMonster(classId, pos);
            });
        }
    }

    void SpawnMonster(int classId, Vector3 pos)
    {
        var spawnPos = Match.Movement.Ground.FindNearestWalkable(pos, Game.NavMask);
        if (EntityFactory.Create(Game, classId, spawnPos, Quaternion.Identity) is not CharacterEntity monster) return;
        Match.Add(monster);
        Match.Robots.AddMonster(monster);
        if (IsBoss(monster)) Match.Statuses.Start(StatusIds.Unstoppable, monster, null);
    }

    void EndWave()
    {
        isWaveActive = false;
        Match.Broadcast(MsgType.GAME_MONSTER_DEFENCE_BATCH_END, new MonsterDefenceBatchEndMsg { BatchIndex = Wave });
        if (Wave + 1 == Info.BatchInfos.Count)
        {
            Match.Complete(0);
            return;
        }
        foreach (var pos in cratePositions.Where(HasRoomForCrate))
            if (EntityFactory.Create(Game, ClassIds.WoodenBox, pos, Quaternion.Identity) is { } crate) Match.Add(crate);
        ScheduleWave(Wave + 1);
    }

    bool HasRoomForCrate(Vector3 pos)
    {
        const float MinDistance = 0.9f;
        var obstacles = Game.EntityDict.Values.Where(entity => entity is CharacterEntity or FixtureEntity);
        return obstacles.All(entity => Vector3.Distance(entity.Pos, pos) > MinDistance);
    }

    /// <summary>Toys can't damage their own box.</summary>
    public override bool CanDamage(int side, GameEntity entity) => entity != box || side == Const.MonsterFaction;

    public override void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (!IsMonster(victim)) return;
        Match.Scheduler.After(RemoveDelaySeconds, "removal of a knocked-out monster", () => Match.Remove(victim));
        if ((killer ?? Match.Damage.FindLastBlow(victim)?.Source) is not CharacterEntity toy || IsMonster(toy)) return;
        var rewards = Info.MonsterKillRecoderInfo ?? new();
        var reward = IsBoss(victim) ? rewards.BossMoney : rewards.NormalMoney;
        AddMoney(toy, reward);
        AddScore(toy, reward);
    }

    public override float? GetRespawnSeconds(CharacterEntity toy) => IsMonster(toy) ? null : base.GetRespawnSeconds(toy);

    public override float GetContribution(CharacterEntity toy) => Game.PlayerKillRecorder.GetGameData(toy)?.Score ?? 0;

    /// <summary>Returns the fraction of the waves that the box has survived.</summary>
    public override float GetPartialSuccess(MatchResult result) => (float)Wave / Info.BatchInfos.Count;

    public override IEnumerable<GameEntity> FindEnemies(CharacterEntity toy)
    {
        var enemies = base.FindEnemies(toy);
        if (!IsMonster(toy)) return enemies;
        var nearby = enemies.Where(enemy => enemy.DistanceTo(toy) < AggroRange).ToList();
        return nearby.Count > 0 || box == null ? nearby : [box];
    }

    /// <summary>
    /// Robots attack the monsters near the box, but look for a weapon first if they have none. Monsters without toys nearby go for the box.
    /// </summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (box == null) return null;
        if (IsMonster(toy)) return FindEnemies(toy).Contains(box) ? new RobotGoal(GetAttackPosition(box, toy)) : null;
        if (toy.Weapon < 1) return null;
        var intruder = Monsters.Where(monster => monster.Health > 0 && monster.DistanceTo(box) < AggroRange).NearestTo(toy);
        return intruder == null ? null : new RobotGoal(intruder);
    }

    Vector3 GetAttackPosition(GameEntity entity, CharacterEntity toy)
    {
        var offset = Space.NormalizeOrZero(toy.Pos - entity.Pos) * (DamageSystem.GetHitRadius(entity) + 0.5f);
        return Match.Movement.Ground.FindNearestWalkable(entity.Pos + offset, Game.NavMask);
    }
}
