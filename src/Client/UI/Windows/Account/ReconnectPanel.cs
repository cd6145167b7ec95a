using Engine;

namespace Client;

/// <summary>
/// Covers the screen while a lost link is made anew. It closes when both links are back, or when the match's link is given up.
/// </summary>
public sealed class ReconnectPanel : Component
{
    public static void Popup() => WindowManager.Open<ReconnectPanel>();

    protected override void WhenCreated()
    {
        var links = ConnectManager.Instance;
        this.Listen(links, nameof(links.OnReConnectPlayerSuccess), CloseWhenConnected);
        this.Listen(links, nameof(links.OnConnectPlayerSuccess), CloseWhenConnected);
        this.Listen(links, nameof(links.OnReConnectGameSuccess), CloseWhenConnected);
        this.Listen(links, nameof(links.OnConnectGameSuccess), CloseWhenConnected);
        this.Listen(links, nameof(links.OnAnyConnectGameFailed), Close);
    }

    void CloseWhenConnected()
    {
        var links = ConnectManager.Instance;
        var isInMatch = links.GameStatus == GameConnectStatus.Success;
        var isInLobby = links.GameStatus == GameConnectStatus.NoneLink && links.Status == ConnectStatus.Success;
        if (isInMatch || isInLobby) Close();
    }

    void Close() => WindowManager.Instance.Close(Obj);
}
