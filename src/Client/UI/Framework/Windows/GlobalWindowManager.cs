using Engine;

namespace Client;

/// <summary>Component that opens windows in response to events that concern the whole client.</summary>
public sealed class GlobalWindowManager : Component
{
    public static GlobalWindowManager? Instance { get; private set; }

    /// <summary>Whether the weapon manual reopens in the lobby, because the player left it to try out a weapon.</summary>
    public bool PopupWeaponPanelAfterLobbyInited { get; set; }

    protected override void WhenCreated()
    {
        Instance = this;
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnLoginReplace), HandleLoginReplace);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnLobbyUIInited), HandleLobbyUIInited);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    static void HandleLoginReplace()
    {
        var reason = LanguageManager.Instance.GetText("msg_kick");
        // If a match has just ended, its result closes the message before the player can read it. The login window then shows it again.
        ConnectManager.Instance.LogoutReason = reason;
        MessageDialog.Popup(reason, static () =>
        {
            ConnectManager.Instance.LogoutReason = null;
            MySceneManager.Instance.EnterLoginScene();
        });
    }

    void HandleLobbyUIInited()
    {
        if (!PopupWeaponPanelAfterLobbyInited) return;
        PopupWeaponPanelAfterLobbyInited = false;
        WindowManager.Instance.Popup(WindowName.WEAPON_MANUAL_PANEL);
    }
}
