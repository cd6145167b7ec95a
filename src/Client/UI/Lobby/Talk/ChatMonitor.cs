using Common;
using Engine;

namespace Client;

/// <summary>Component that subscribes to chat channels as long as the lobby exists.</summary>
public sealed class ChatMonitor : PlayerUIBase
{
    public List<ChatChannelType> myChannels = [];

    readonly HashSet<ChatChannelType> subscribedChannels = [];

    protected override void WhenStarted()
    {
        base.WhenStarted();
        // Repeat the requests that failed because the connection was lost.
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnReConnectPlayerSuccess), Subscribe);
    }

    protected override void HandlePlayerUpdate()
    {
        subscribedChannels.Clear();
        Subscribe();
    }

    void Subscribe()
    {
        foreach (var type in myChannels.Except(subscribedChannels))
            OperPlayerChatSubscribe.DoOperation(ChatChannelManager.GenerateChannelId(type, 0), (_, _) => subscribedChannels.Add(type));
    }

    protected override void WhenDestroyed()
    {
        // Send nothing if the connections no longer exist. They may be destroyed before the lobby when the program exits.
        if (MeManager.MainPlayer == null || !MyKeelNetwork.Instance.IsAlive()) return;
        foreach (var type in myChannels) OperPlayerChatUnsubscribe.DoOperation(ChatChannelManager.GenerateChannelId(type, 0));
    }
}
