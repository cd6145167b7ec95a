using Common;
using Engine;

namespace Client;

/// <summary>Follows chat channels for as long as the lobby is there.</summary>
public sealed class ChatMonitor : PlayerUIBase
{
    public List<ChatChannelType> myChannels = [];

    readonly HashSet<ChatChannelType> followed = [];

    protected override void WhenStarted()
    {
        base.WhenStarted();
        // A request that fell into the gap of a broken link is gone.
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
        // At the end of the program the links may be gone before the lobby.
        if (MeManager.MainPlayer == null || !MyKeelNetwork.Instance.IsAlive()) return;
        foreach (var type in myChannels) OperPlayerChatUnsubscribe.DoOperation(ChatChannelManager.GenerateChannelId(type, 0));
    }
}
