using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>Component that turns on the red points for new fans and for messages from the game masters. It shows nothing itself.</summary>
public sealed class LobbyUIRedPoint : PlayerUIBase
{
    static string FansCountKey => RedPointManager.GetKey("FansCount")!;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        this.Listen(ChatManager.Instance, nameof(ChatManager.OnMessageUpdate), CheckSystemMessage);
    }

    protected override void HandlePlayerUpdate()
    {
        var fans = MeManager.MainPlayer!.FansCount;
        // Earlier versions stored a single number for all players. Move it to the key of the current player.
        Preferences.Current.Rename("FansCount", FansCountKey);
        if (Preferences.Current.Get(FansCountKey, 0) < fans) Mark(RedPointTrigger.NewFans);
        Preferences.Current.Set(FansCountKey, fans);
        CheckSystemMessage();
    }

    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnFansCountUpdate), HandleOnFansCountUpdate);

    void HandleOnFansCountUpdate(Player player, int previousCount)
    {
        if (previousCount < player.FansCount) Mark(RedPointTrigger.NewFans);
        else if (player.FansCount == 0) RedPointManager.Instance.SetTrigger(RedPointTrigger.NewFans, false);
        Preferences.Current.Set(FansCountKey, player.FansCount);
    }

    static void CheckSystemMessage()
    {
        var messages = ChatManager.Instance.GetMessages(ChatChannelManager.GenerateChannelId(ChatChannelType.GM, 0));
        if (MeManager.MainPlayer == null || messages.Count == 0) return;
        var key = ChatManager.GetSystemMessageTimeKey();
        var latestTime = messages.Max(static line => line?.Time ?? long.MinValue);
        var hasSeen = long.TryParse(Preferences.Current.Get(key, "-1"), CultureInfo.InvariantCulture, out var seenTime);
        if (!hasSeen || seenTime < latestTime) Mark(RedPointTrigger.SystemMessage);
        Preferences.Current.Set(key, latestTime.ToString(CultureInfo.InvariantCulture));
    }

    static void Mark(RedPointTrigger trigger) => RedPointManager.Instance.SetTrigger(trigger, true);
}
