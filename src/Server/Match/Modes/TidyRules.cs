using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Waves of cleaning things want to tidy away the toys' box. When all waves are over and it still stands, the toys have won.
/// </summary>
sealed class TidyRules(Match match) : ModeRules(match)
{
    /// <summary>Who has so much health is a boss: pushes and stars don't stop it.</summary>
    const int Boss = 500;

    /// <summary>Monsters go for toys that come so near, else for the box.</summary>
    const float AggroRange = 3;

    /// <summary>Seconds from the call of a wave to its first monster: large words would cover it.</summary>
    const float WaveDelaySeconds = 2;

    /// <summary>For so many seconds a monster lies there that was knocked out.</summary>
    const float RemoveDelaySeconds = 2;

    /// <summary>Who is no part of the toys' side. Their own number wouldn't fit into the message that tells who has won.</summary>
    const int Others = 1;

    GameEntity? box;
    List<Vector3> crates = [];
    int coming;
    bool isWave;

    GameInfoMonsterDefence Info => (GameInfoMonsterDefence)Game.Info;
    int Wave { get => ((GameMonsterDefence)Game).BatchIndex; set => ((GameMonsterDefence)Game).BatchIndex = value; }
    IEnumerable<CharacterEntity> Monsters => Toys.Where(IsMonster);

    static bool IsMonster(GameEntity entity) => entity is CharacterEntity { Faction: Const.MonsterFaction };

    static bool IsBoss(CharacterEntity monster) => monster.GetProp(PropType.MaxHp) >= Boss;

    public override void Begin()
    {
        box = Game.EntityDict.Values.First(thing => thing.Info.ClassId == ClassIds.ToyBox);
        crates = [.. Game.EntityDict.Values.Where(thing => thing.Info.ClassId == ClassIds.WoodenBox).Select(crate => crate.Pos)];
        ScheduleWave(0);
    }

    public override void Step()
    {
        if (box == null) return;
        if (!Game.HasEntity(box.Id)) Match.Complete(Others);
        else if (isWave && coming == 0 && !Monsters.Any()) EndWave();
    }

    void ScheduleWave(int wave) => Match.Scheduler.After(Info.BatchInfos[wave].Delay, "a wave", () =>
    {
        (Wave, isWave) = (wave, true);
        Match.Broadcast(MsgType.GAME_MONSTER_DEFENCE_BATCH, new MonsterDefenceBatchMsg { BatchIndex = wave });
        foreach (var point in Info.EntityList.Where(point => point.Tag == Info.BatchInfos[wave].MonsterSpawnerTag))
            if (GameEntityManager.Instance.GetEntityInfo(point.ClassId) is MonsterSpawnInfo spawn) Send(spawn, point.Pos);
    });

    /// <summary>One after the other they come out of a corner.</summary>
    void Send(MonsterSpawnInfo spawn, Vector3 place)
    {
        var monsters = spawn.MonsterIds.Zip(spawn.Weights).SelectMany(kind => Enumerable.Repeat(kind.First, kind.Second));
        foreach (var (number, kind) in monsters.Index())
        {
            coming++;
            Match.Scheduler.After(WaveDelaySeconds + number * spawn.Interval, "a monster", () =>
            {
                coming--;
                if (!Game.End) Appear(kind, place);
            });
        }
    }

    void Appear(int kind, Vector3 place)
    {
        var free = Match.Movement.Ground.FindNearestWalkable(place, Game.NavMask);
        if (EntityFactory.Create(Game, kind, free, Quaternion.Identity) is not CharacterEntity monster) return;
        Match.Add(monster);
        Match.Robots.AddMonster(monster);
        if (IsBoss(monster)) Match.Statuses.Start(StatusIds.Unstoppable, monster, null);
    }

    void EndWave()
    {
        isWave = false;
        Match.Broadcast(MsgType.GAME_MONSTER_DEFENCE_BATCH_END, new MonsterDefenceBatchEndMsg { BatchIndex = Wave });
        if (Wave + 1 == Info.BatchInfos.Count)
        {
            Match.Complete(0);
            return;
        }
        foreach (var place in crates.Where(IsFree))
            if (EntityFactory.Create(Game, ClassIds.WoodenBox, place, Quaternion.Identity) is { } crate) Match.Add(crate);
        ScheduleWave(Wave + 1);
    }

    /// <summary>Whether a crate finds room at a place.</summary>
    bool IsFree(Vector3 place)
    {
        const float Room = 0.9f;
        var obstacles = Game.EntityDict.Values.Where(thing => thing is CharacterEntity or FixtureEntity);
        return obstacles.All(thing => Vector3.Distance(thing.Pos, place) > Room);
    }

    /// <summary>Toys can't hurt their own box.</summary>
    public override bool MayHurt(int side, GameEntity thing) => thing != box || side == Const.MonsterFaction;

    public override void KnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (!IsMonster(victim)) return;
        Match.Scheduler.After(RemoveDelaySeconds, "a monster that lies there", () => Match.Remove(victim));
        if ((killer ?? Match.Damage.LastBlow(victim)?.Source) is not CharacterEntity toy || IsMonster(toy)) return;
        var coins = Info.MonsterKillRecoderInfo ?? new();
        var worth = IsBoss(victim) ? coins.BossMoney : coins.NormalMoney;
        AddMoney(toy, worth);
        AddScore(toy, worth);
    }

    public override float? ReturnsAfter(CharacterEntity toy) => IsMonster(toy) ? null : base.ReturnsAfter(toy);

    public override float Worth(CharacterEntity toy) => Game.PlayerKillRecorder.GetGameData(toy)?.Score ?? 0;

    public override IEnumerable<GameEntity> Foes(CharacterEntity toy)
    {
        var foes = base.Foes(toy);
        if (!IsMonster(toy)) return foes;
        var near = foes.Where(foe => foe.DistanceTo(toy) < AggroRange).ToList();
        return near.Count > 0 || box == null ? near : [box];
    }

    /// <summary>Robots keep the monsters from the box that come near it. Whoever has empty hands looks for a weapon first.</summary>
    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (box == null) return null;
        if (IsMonster(toy)) return Foes(toy).Contains(box) ? new RobotGoal(PlaceBefore(box, toy)) : null;
        if (toy.Weapon < 1) return null;
        var intruder = Monsters.Where(monster => monster.Health > 0 && monster.DistanceTo(box) < AggroRange).NearestTo(toy);
        return intruder == null ? null : new RobotGoal(intruder, 0.7f);
    }

    Vector3 PlaceBefore(GameEntity thing, CharacterEntity toy)
    {
        var edge = Space.Normal(toy.Pos - thing.Pos) * (DamageSystem.HitRadius(thing) + 0.5f);
        return Match.Movement.Ground.FindNearestWalkable(thing.Pos + edge, Game.NavMask);
    }
}
