using Engine;

namespace Client;

/// <summary>Handler that opens the reconnect window when the connection to a server is lost.</summary>
public sealed class ReconnectPanelHandler : Component
{
    public bool myHandlePlayerReconnect, myHandleGameReconnect;

    // NoneLink isn't an error here, because there is no connection before the first login.
    protected override void WhenStarted()
    {
        var connection = ConnectManager.Instance;
        if (myHandlePlayerReconnect)
        {
            if (connection.Status is not (ConnectStatus.Success or ConnectStatus.NoneLink)) TryPopupReconnectPanel();
            this.Listen(connection, nameof(connection.OnPlayerLinkError), TryPopupReconnectPanel);
        }
        if (myHandleGameReconnect)
        {
            if (connection.GameStatus is not (GameConnectStatus.Success or GameConnectStatus.NoneLink)) TryPopupReconnectPanel();
            this.Listen(connection, nameof(connection.OnGameLinkError), TryPopupReconnectPanel);
        }
    }

    static void TryPopupReconnectPanel()
    {
        if (!WindowManager.Instance.IsWindowPopup(WindowName.LOGIN_PANEL)) ReconnectPanel.Popup();
    }
}
