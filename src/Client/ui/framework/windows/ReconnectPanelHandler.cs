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
            links.OnPlayerLinkError += TryPopupReconnectPanel;
        }
        if (myHandleGameReconnect)
        {
            if (links.GameStatus is not (GameConnectStatus.Success or GameConnectStatus.NoneLink)) TryPopupReconnectPanel();
            links.OnGameLinkError += TryPopupReconnectPanel;
        }
    }

    protected override void WhenDestroyed()
    {
        ConnectManager.Instance.OnPlayerLinkError -= TryPopupReconnectPanel;
        ConnectManager.Instance.OnGameLinkError -= TryPopupReconnectPanel;
    }

    static void TryPopupReconnectPanel()
    {
        if (WindowManager.Instance is { } windows && !windows.IsWindowPopup(WindowName.LOGIN_PANEL)) windows.Popup(WindowName.RECONNECT_PANEL);
    }
}
