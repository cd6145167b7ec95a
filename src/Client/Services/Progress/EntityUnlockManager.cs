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
        CurrentPlayer.Follow(player =>
        {
            var highest = player.Rank;
            player.OnRankUpdate += _ =>
            {
                // A player who drops to a lower rank, or returns to a previous one, already knows what it unlocks.
                if (player.Rank <= highest) return;
                highest = player.Rank;
                Announce(highest);
            };
        });
        CurrentPlayer.WhenLoggedOut(NotifyNewUnlockEnd);
    }

    public void NotifyNewUnlockEnd() => NewUnlockList = null;

    void Announce(int rank)
    {
        if (!UnlockDict.TryGetValue(rank, out var unlocked)) return;
        NewUnlockList = unlocked;
        OnEntityUnlock?.Invoke();
    }
}
