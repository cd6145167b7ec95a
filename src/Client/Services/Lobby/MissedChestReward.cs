using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows the reward of a chest if the connection breaks while the chest is being opened. The server has added the reward to the player's
/// record, but its reply is lost. When the player is back in the lobby, everything that is new in the record is shown.
/// </summary>
static class MissedChestReward
{
    static Player? previousPlayer;

    /// <summary>Called before a chest is opened.</summary>
    public static void StartTracking(Player player)
    {
        StopTracking();
        previousPlayer = player;
        MeManager.Instance.OnPlayerUpdate += CheckForReward;
    }

    /// <summary>Called when the reply has arrived.</summary>
    public static void StopTracking()
    {
        previousPlayer = null;
        MeManager.Instance.OnPlayerUpdate -= CheckForReward;
    }

    static void CheckForReward()
    {
        if (previousPlayer is not { } previous || MeManager.MainPlayer is not { } current) return;
        StopTracking();
        if (current.Id != previous.Id || current.Medal >= previous.Medal) return;
        var gainedRewards = RewardManager.Instance.Rewards.Where(reward => Count(current, reward) > Count(previous, reward)).ToList();
        if (gainedRewards.Count > 0) MeManager.Instance.Run(Show(current.Id, gainedRewards));
    }

    static IEnumerator Show(int playerId, List<RewardInfo> rewards)
    {
        yield return Wait.Until(static () => LobbyUIRoot.Instance is { Started: true } && !WindowManager.Instance.HasWindowPopup());
        if (MeManager.MainPlayer is not { } player || player.Id != playerId) yield break;
        foreach (var reward in rewards) player.NotifyNewCollection(reward.Id);
        ChestRewardPanel.Popup(rewards.Select(static reward => new ChestRewardData { Id = reward.Id }));
    }

    static int Count(Player player, RewardInfo reward)
    {
        if (reward.CanRepeat) return player.GetCollectionDict(reward.RewardType)!.GetValueOrDefault(reward.Id);
        return player.ExistCollection(reward.Id) ? 1 : 0;
    }
}
