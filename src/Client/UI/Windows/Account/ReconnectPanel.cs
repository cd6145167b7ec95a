using Engine;

namespace Client;

/// <summary>
/// A window that covers the screen while a lost connection is restored. In a match it waits for the match server, otherwise for the player
/// server. It also closes when reconnecting to the match has failed for good.
/// </summary>
public sealed class ReconnectPanel : Component
{
    public static void Popup() => WindowManager.Open<ReconnectPanel>();

    protected override void WhenCreated()
    {
        var connection = ConnectManager.Instance;
        this.Listen(connection, nameof(connection.OnReConnectPlayerSuccess), CloseWhenConnected);
        this.Listen(connection, nameof(connection.OnConnectPlayerSuccess), CloseWhenConnected);
        this.Listen(connection, nameof(connection.OnReConnectGameSuccess), CloseWhenConnected);
        this.Listen(connection, nameof(connection.OnConnectGameSuccess), CloseWhenConnected);
        this.Listen(connection, nameof(connection.OnAnyConnectGameFailed), Close);
    }

    void CloseWhenConnected()
    {
        var connection = ConnectManager.Instance;
        var isInMatch = connection.GameStatus == GameConnectStatus.Success;
        var isInLobby = connection.GameStatus == GameConnectStatus.NoneLink && connection.Status == ConnectStatus.Success;
        if (isInMatch || isInLobby) Close();
    }

    void Close() => WindowManager.Instance.Close(Obj);
}
