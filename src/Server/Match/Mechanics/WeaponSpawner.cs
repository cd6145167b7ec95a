using Common;

namespace Server;

/// <summary>A spawn point that creates another weapon some time after its last one was taken.</summary>
/// <param name="pointIndex">Index of the spawn point. Points that go through their weapons in order start with different ones.</param>
sealed class WeaponSpawner(Match match, WeaponSpawnEntity point, int pointIndex)
{
    /// <summary>Time after which a weapon that nobody takes is replaced by another, if the point has several.</summary>
    const int ReplaceSeconds = 40;

    WeaponEntity? weapon;
    long lastChangeTime;
    int nextWeaponIndex = pointIndex;

    public void Step()
    {
        var elapsed = match.Scheduler.SecondsSince(lastChangeTime);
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
        (weapon, lastChangeTime) = (null, TimeManager.Instance.GetTime());
        point.SpawnTime = lastChangeTime + (long)(point.WeaponSpawnInfo.Interval * 1000);
        match.Broadcast(MsgType.GAME_ENTITY_SPAWN_PREPARE, new EntitySpawnPrepareMsg { SpawnEntityId = point.Id });
    }

    public void Spawn()
    {
        lastChangeTime = TimeManager.Instance.GetTime();
        weapon = EntityFactory.Create(match.Game, ChooseWeaponClass(), point.Pos, point.Rot) as WeaponEntity;
        if (weapon == null) return;
        match.Actions.TryBegin((weapon, new WeaponSpawnActionEntity()));
        match.Add(weapon, spawnPoint: point);
    }

    /// <summary>
    /// Returns the class of the next weapon, either in order or at random. A random one must be unlocked at the median rank of the players,
    /// and preferably not be in the match already.
    /// </summary>
    int ChooseWeaponClass()
    {
        var info = point.WeaponSpawnInfo;
        if (info.SpawnInOrder) return info.WeaponIds[nextWeaponIndex++ % info.WeaponIds.Count];
        var selector = WeightRandomSelector.CreateEntitySelectorByRank(info.WeaponIds, info.Weights, match.Seats.MedianRank);
        var classId = selector.SelectByWeight();
        for (var tries = 1; tries < 5 && IsInMatch(classId); tries++) classId = selector.SelectByWeight();
        return classId;

        bool IsInMatch(int classId) => match.Game.EntityDict.Values.Any(entity => entity.Info.ClassId == classId);
    }
}
