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
        PlayerProgress.Follow(player => player.OnRankUpdate += MainPlayer_OnRankUpdate);
    }

    public void NotifyNewUnlockEnd() => NewUnlockList = null;

    void MainPlayer_OnRankUpdate(Player player)
    {
        if (!UnlockDict.TryGetValue(player.Rank, out var unlocked)) return;
        NewUnlockList = unlocked;
        OnEntityUnlock?.Invoke();
    }
}
