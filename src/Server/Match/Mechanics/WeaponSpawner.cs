using Common;

namespace Server;

/// <summary>A spawn point, which creates another weapon some time after its last one was taken.</summary>
/// <param name="number">Index among all spawn points. Those that go through their weapons in order start with different ones.</param>
sealed class WeaponSpawner(Match match, WeaponSpawnEntity point, int number)
{
    /// <summary>Time after which a weapon that nobody takes is replaced by another, if the point has several.</summary>
    const int ReplaceSeconds = 40;

    WeaponEntity? weapon;
    long since;
    int count = number;

    public void Step()
    {
        var elapsed = match.Scheduler.SecondsSince(since);
        if (weapon == null)
        {
            if (elapsed >= point.WeaponSpawnInfo.Interval) Spawn();
            return;
        }
        var isTaken = !weapon.IsRunning(MyActionType.WeaponSpawn);
        if (!isTaken && (elapsed < ReplaceSeconds || point.WeaponSpawnInfo.WeaponIds.Count < 2)) return;
        if (!isTaken) match.Remove(weapon);
        ScheduleRespawn();
    }

    void ScheduleRespawn()
    {
        (weapon, since) = (null, TimeManager.Instance.GetTime());
        point.SpawnTime = since + (long)(point.WeaponSpawnInfo.Interval * 1000);
        match.Broadcast(MsgType.GAME_ENTITY_SPAWN_PREPARE, new EntitySpawnPrepareMsg { SpawnEntityId = point.Id });
    }

    public void Spawn()
    {
        since = TimeManager.Instance.GetTime();
        weapon = EntityFactory.Create(match.Game, Choose(), point.Pos, point.Rot) as WeaponEntity;
        if (weapon == null) return;
        match.Actions.TryBegin((weapon, new WeaponSpawnActionEntity()));
        match.Add(weapon, spawnPoint: point);
    }

    /// <summary>
    /// Returns the class of the next weapon, either in order or at random. A random one must be unlocked at the median rank of the players,
    /// and preferably not be in the match already.
    /// </summary>
    int Choose()
    {
        var info = point.WeaponSpawnInfo;
        if (info.SpawnInOrder) return info.WeaponIds[count++ % info.WeaponIds.Count];
        var kinds = WeightRandomSelector.CreateEntitySelectorByRank(info.WeaponIds, info.Weights, match.Seats.MedianRank);
        var kind = kinds.SelectByWeight();
        for (var tries = 1; tries < 5 && LiesAbout(kind); tries++) kind = kinds.SelectByWeight();
        return kind;

        bool LiesAbout(int classId) => match.Game.EntityDict.Values.Any(entity => entity.Info.ClassId == classId);
    }
}
