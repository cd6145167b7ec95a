using Common;
using Engine;

namespace Client;

/// <summary>
/// The login window, shown while the player isn't connected. Once the configuration has loaded, its button logs in with this machine's
/// account.
/// </summary>
public sealed class LoginPanel : Component
{
    /// <summary>Seconds until a login opens the <see cref="ConnectPanel"/>, so that quick logins don't show it.</summary>
    const float ConnectingDelay = 0.7f;

    public Button myLoginBtn;
    public InputField? myNameInput, myPasswordInput;
    public SceneObject? myNameInputParent, myPasswordInputParent;

    /// <summary>Seconds from the start of the fade-out until the window is destroyed.</summary>
    public float myDestroyDelay = 3;

    /// <summary><see cref="myUI"/> replaces <see cref="myLoadText"/> once the configuration has loaded.</summary>
    public SceneObject? myLoadText, myUI;

    public UIBgm? myExitBgm;
    public Animator? myAnimator;
    public string myFadeoutAnim = "fadeout";
    public List<Particles> myParticles = [];
    public Button? mySettingBtn;

    bool myChannelInited, myClientConfigInited;
    Routine? myConnectPanelCoro;

    public static void Popup() => WindowManager.Open<LoginPanel>();

    protected override void WhenStarted()
    {
        if (ChannelManager.Instance.IsInit) ChannelInited();
        else
        {
            this.Listen(ChannelManager.Instance, nameof(ChannelManager.OnInitComplete), ChannelInited);
            this.Listen(ChannelManager.Instance, nameof(ChannelManager.OnServerListFailed), OfferLocalServer);
        }
        if (ClientConfigManager.Instance.IsInit) ClientConfigInited();
        else this.Listen(ClientConfigManager.Instance, nameof(ClientConfigManager.OnInitComplete), ClientConfigInited);
    }

    static void OfferLocalServer(string problem) =>
        ConfirmDialog.Popup(LanguageManager.Instance.FormatText("msg_no_server_list", problem), ChannelManager.Instance.UseLocalServer);

    void ChannelInited()
    {
        myChannelInited = true;
        if (myClientConfigInited) ShowLoginUI();
    }

    void ClientConfigInited()
    {
        myClientConfigInited = true;
        if (myChannelInited) ShowLoginUI();
    }

    void ShowLoginUI()
    {
        myLoginBtn.Obj.Active = true;
        // Hide the input fields, because players log in with this machine's account.
        myPasswordInputParent?.Active = false;
        myNameInputParent?.Active = false;
        myLoadText?.Active = false;
        myUI?.Active = true;
        myLoginBtn.Clicked += HandleOnLoginClick;
        ShowDisconnectReason();
    }

    /// <summary>Tells the player why they were disconnected, or that this machine's account is lost.</summary>
    void ShowDisconnectReason()
    {
        var connection = ConnectManager.Instance;
        if (connection.LogoutReason is not { } reason)
        {
            if (ConnectManager.HasLostAccount) MessageDialog.PopupTranslated("msg_account_lost");
            return;
        }
        connection.LogoutReason = null;
        var account = SDKManager.Instance;
        if (connection.IsLockedOut && account.GetUserName() is { } name && account.GetPassword() is { } password)
            OfferNewAccount(name, password);
        else MessageDialog.Popup(reason);
    }

    void OfferNewAccount(string name, string password)
    {
        // The player has only lost this account if this machine last used it on this server. Otherwise, the name belongs to another player.
        var isLastAccount = ConnectManager.LastUserName == name && ConnectManager.IsLastServer;
        var question = isLastAccount ? "msg_locked_out" : "msg_name_elsewhere";
        ConfirmDialog.Popup(LanguageManager.Instance.FormatText(question, name), () =>
        {
            DeviceManager.Instance.LogInWithNewAccount(name, password);
            HandleOnLoginClick();
        });
    }

    void HandleOnLoginClick()
    {
        if (!VersionManager.Instance.IsMatch(ChannelManager.Instance.Version))
        {
            MessageDialog.Popup(LanguageManager.Instance.GetErrText(203), window: WindowName.UPDATE_GAME_PANEL);
            return;
        }
        var account = SDKManager.Instance;
        if (string.IsNullOrEmpty(account.GetUserName()) || string.IsNullOrEmpty(account.GetPassword()))
        {
            MessageDialog.PopupTranslated("msg_username_empty");
            return;
        }
        // A second click restarts the login instead of running two at once.
        StopWaiting();
        myConnectPanelCoro = this.After(ConnectingDelay, ConnectPanel.Popup);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPlayerConnect), HandleOnPlayerConnect);
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnAAALinked), HandleOnAAALinked);
        ConnectManager.Instance.LinkAAA(0);
    }

    void StopWaiting()
    {
        myConnectPanelCoro?.Stop();
        this.StopListening(typeof(MyEventManager));
        this.StopListening(ConnectManager.Instance);
    }

    /// <summary>Also runs if the connection was lost and restored during the login, because nothing else would resume it.</summary>
    void HandleOnAAALinked() => ConnectManager.Instance.Login(SDKManager.Instance.GetUserName()!, SDKManager.Instance.GetPassword()!);

    void HandleOnPlayerConnect(bool enterLobby)
    {
        StopWaiting();
        if (enterLobby) FadeOut();
    }

    void FadeOut()
    {
        // Ignore further clicks, because they would log the player out again.
        myLoginBtn.Clicked -= HandleOnLoginClick;
        mySettingBtn?.Interactable = false;
        myAnimator?.Play(myFadeoutAnim);
        foreach (var particles in myParticles) particles.Emits = false;
        WindowManager.Instance.DestroyWindow(Obj, myDestroyDelay);
    }
}
