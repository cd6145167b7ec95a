using Common;

namespace Client;

/// <summary>Announces the toys and weapons that a new rank unlocks.</summary>
public sealed class EntityUnlockManager
{
    public static EntityUnlockManager Instance { get; } = new();

    public event Action? OnEntityUnlock;

    /// <summary>For each rank, the classes that it unlocks.</summary>
    public Dictionary<int, List<int>> UnlockDict { get; private set; } = [];

    /// <summary>The classes unlocked by the last rank, until they have been shown.</summary>
    public List<int>? NewUnlockList { get; private set; }

    public void Init()
    {
        UnlockDict = EntityLimitManager.Instance.CalcUnlocks();
        CurrentPlayer.Subscribe(player =>
        {
            var previousRank = player.Rank;
            player.OnRankUpdate += _ =>
            {
                // Losing a rank unlocks nothing.
                if (player.Rank > previousRank) Announce(player.Rank);
                previousRank = player.Rank;
            };
        });
        CurrentPlayer.WhenLoggedOut(NotifyNewUnlockEnd);
    }

    public void NotifyNewUnlockEnd() => NewUnlockList = null;

    void Announce(int rank)
    {
        if (!UnlockDict.TryGetValue(rank, out var unlockedClasses)) return;
        NewUnlockList = unlockedClasses;
        OnEntityUnlock?.Invoke();
    }
}
