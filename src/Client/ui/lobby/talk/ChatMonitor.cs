using Common;
using Engine;

namespace Client;

/// <summary>Follows chat channels for as long as the lobby is there.</summary>
public sealed class ChatMonitor : PlayerUIBase
{
    public List<ChatChannelType> myChannels = [];

    protected override void HandlePlayerUpdate()
    {
        foreach (var type in myChannels) OperPlayerChatSubscribe.DoOperation(ChatChannelManager.GenerateChannelId(type, 0), null);
    }

    protected override void WhenDestroyed()
    {
        // At the end of the program the links may be gone before the lobby.
        if (MeManager.MainPlayer == null || !MyKeelNetwork.Instance.IsAlive()) return;
        foreach (var type in myChannels) OperPlayerChatUnsubscribe.DoOperation(ChatChannelManager.GenerateChannelId(type, 0), null);
    }
}
