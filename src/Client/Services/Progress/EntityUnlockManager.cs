using Common;

namespace Client;

/// <summary>Announces the toys and weapons that open with a new rank.</summary>
public sealed class EntityUnlockManager
{
    public static EntityUnlockManager Instance { get; } = new();

    public event Action? OnEntityUnlock;

    /// <summary>The classes that open at each rank.</summary>
    public Dictionary<int, List<int>> UnlockDict { get; private set; } = [];

    /// <summary>What the last rank has opened, until it was shown.</summary>
    public List<int>? NewUnlockList { get; private set; }

    public void Init()
    {
        UnlockDict = EntityLimitManager.Instance.CalcUnlocks();
        CurrentPlayer.Follow(player =>
        {
            var highest = player.Rank;
            player.OnRankUpdate += _ =>
            {
                // Whoever falls to a rank, or comes back to it, has long known what it opens.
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
