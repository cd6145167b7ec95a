using Engine;

namespace Client;

/// <summary>Opens the window that finds the way back when a link to a server is lost.</summary>
public sealed class ReconnectPanelHandler : Component
{
    public bool myHandlePlayerReconnect, myHandleGameReconnect;

    // Before the first login no link is missing.
    protected override void WhenStarted()
    {
        var links = ConnectManager.Instance;
        if (myHandlePlayerReconnect)
        {
            if (links.Status is not (ConnectStatus.Success or ConnectStatus.NoneLink)) TryPopupReconnectPanel();
            this.Listen(links, nameof(links.OnPlayerLinkError), TryPopupReconnectPanel);
        }
        if (myHandleGameReconnect)
        {
            if (links.GameStatus is not (GameConnectStatus.Success or GameConnectStatus.NoneLink)) TryPopupReconnectPanel();
            this.Listen(links, nameof(links.OnGameLinkError), TryPopupReconnectPanel);
        }
    }

    static void TryPopupReconnectPanel()
    {
        if (!WindowManager.Instance.IsWindowPopup(WindowName.LOGIN_PANEL)) ReconnectPanel.Popup();
    }
}
