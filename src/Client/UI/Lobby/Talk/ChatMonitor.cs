using Common;
using Engine;

namespace Client;

/// <summary>Subscriptions to chat channels, for as long as the lobby exists.</summary>
public sealed class ChatMonitor : PlayerUIBase
{
    public List<ChatChannelType> myChannels = [];

    readonly HashSet<ChatChannelType> followed = [];

    protected override void WhenStarted()
    {
        base.WhenStarted();
        // Requests that were sent while the connection was lost have to be repeated.
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnReConnectPlayerSuccess), Subscribe);
    }

    protected override void HandlePlayerUpdate()
    {
        followed.Clear();
        Subscribe();
    }

    void Subscribe()
    {
        foreach (var type in myChannels.Except(followed))
            OperPlayerChatSubscribe.DoOperation(ChatChannelManager.GenerateChannelId(type, 0), (_, _) => followed.Add(type));
    }

    protected override void WhenDestroyed()
    {
        // When the program exits, the connections may be destroyed before the lobby.
        if (MeManager.MainPlayer == null || !MyKeelNetwork.Instance.IsAlive()) return;
        foreach (var type in myChannels) OperPlayerChatUnsubscribe.DoOperation(ChatChannelManager.GenerateChannelId(type, 0));
    }
}
