/*
 * Keeps the floor stocked from one spawn entry. Begin places the first batch and sets the due
 * time; Step then polls the clock and adds a batch when one is due. Both use Spawn, whose record
 * of created entities enforces the cap and the spacing.
 */
using System.Numerics;
using Common;

namespace Server;

/// <summary>Spawns items at intervals, at given positions or anywhere on the floor.</summary>
sealed class ItemSpawner(Match match, EntitySpawnInfo info)
{
    readonly WeightRandomSelector classSelector = new(info.IdList, info.WeightList);
    readonly List<GameEntity> spawnedItems = [];
    long nextSpawnTime;
    int spawnCount;

    public void Begin()
    {
        Spawn(info.InitialAmount);
        ScheduleNext(info.InitialDelay);
    }

    public void Step()
    {
        // A SpawnTimes of 0 or less sets no limit. The batch from Begin isn't counted, so 3 allows
        // three more rounds.
        if (TimeManager.Instance.GetTime() < nextSpawnTime || info.SpawnTimes > 0 && spawnCount >= info.SpawnTimes) return;
        // A worn accessory still exists in the game, so it needs its own test to stop counting
        // towards MaxAmount.
        spawnedItems.RemoveAll(entity => !match.Game.HasEntity(entity.Id) || entity is AccessoryEntity { OwnerId: > 0 });
        if (!info.OnlySpawnWhileDestroyed || spawnedItems.Count == 0)
        {
            // The round counts even if Spawn then finds no free place.
            spawnCount++;
            Spawn(info.UpdateAmount);
        }
        ScheduleNext(0);
    }

    void ScheduleNext(float extraDelay)
    {
        // A delay of 10 with a range of 4 gives 10 to 14 seconds.
        var seconds = info.UpdateDelay + info.UpdateDelayRange * Host.Current.Random.NextSingle() + extraDelay;
        nextSpawnTime = TimeManager.Instance.GetTime() + (long)(seconds * 1000);
    }

    void Spawn(int amount)
    {
        for (var i = 0; i < amount && (info.MaxAmount <= 0 || spawnedItems.Count < info.MaxAmount); i++)
        {
            if (FindFreePos() is not { } pos) return;
            if (EntityFactory.Create(match.Game, classSelector.SelectByWeight(), pos, Quaternion.Identity) is not { } entity) return;
            spawnedItems.Add(entity);
            match.Add(entity);
        }
    }

    /// <summary>Returns a free spawn position, or null if all are occupied.</summary>
    Vector3? FindFreePos()
    {
        var random = Host.Current.Random;
        if (info.PosList.Count == 0)
        {
            var centre = match.PathFinder.GetRandomPos();
            return match.Terrain.FindNearestGround(centre + new Vector3(random.NextSingle() - 0.5f, 0, random.NextSingle() - 0.5f) * 0.7f);
        }
        Vector3[] free = [.. info.PosList.Where(pos => spawnedItems.All(entity => Vector3.Distance(entity.Pos, pos) > 0.5f))];
        return free.Length == 0 ? null : free[random.Next(free.Length)];
    }
}
