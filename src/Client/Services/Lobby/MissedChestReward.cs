using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A chest that was opened just when the link broke. The player has what was in it, but the answer that tells him is lost: he sees what is
/// new in his record as soon as he is back in the lobby.
/// </summary>
static class MissedChestReward
{
    static Player? playerBefore;

    /// <summary>A chest is being opened.</summary>
    public static void StartTracking(Player player)
    {
        StopTracking();
        playerBefore = player;
        MeManager.Instance.OnPlayerUpdate += CheckForReward;
    }

    /// <summary>Its answer has come.</summary>
    public static void StopTracking()
    {
        playerBefore = null;
        MeManager.Instance.OnPlayerUpdate -= CheckForReward;
    }

    static void CheckForReward()
    {
        if (playerBefore is not { } old || MeManager.MainPlayer is not { } now) return;
        StopTracking();
        if (now.Id != old.Id || now.Medal >= old.Medal) return;
        var gained = RewardManager.Instance.Rewards.Where(thing => Count(now, thing) > Count(old, thing)).ToList();
        if (gained.Count > 0) MeManager.Instance.Run(Show(now.Id, gained));
    }

    static IEnumerator Show(int playerId, List<RewardInfo> things)
    {
        yield return Wait.Until(static () => LobbyUIRoot.Instance is { Started: true } && !WindowManager.Instance.HasWindowPopup());
        if (MeManager.MainPlayer is not { } player || player.Id != playerId) yield break;
        foreach (var thing in things) player.NotifyNewCollection(thing.Id);
        ChestRewardPanel.Popup(things.Select(static thing => new ChestRewardData { Id = thing.Id }));
    }

    static int Count(Player player, RewardInfo thing)
    {
        if (thing.CanRepeat) return player.GetCollectionDict(thing.RewardType)!.GetValueOrDefault(thing.Id);
        return player.ExistCollection(thing.Id) ? 1 : 0;
    }
}
