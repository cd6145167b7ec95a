using Engine;

namespace Client;

/// <summary>
/// The first thing that a player sees while he isn't connected. Once the configuration is there it offers one button, which logs him in with
/// the account of this machine.
/// </summary>
public sealed class LoginPanel : Component
{
    /// <summary>Logins that are over sooner never show that something is going on.</summary>
    const float ConnectingDelay = 0.7f;

    public Button myLoginBtn;
    public InputField? myNameInput, myPasswordInput;
    public SceneObject? myNameInputParent, myPasswordInputParent;

    /// <summary>Seconds between the fade-out and the end of the window.</summary>
    public float myDestroyDelay = 3;

    /// <summary>Shown while the configuration loads, and the rest once it has.</summary>
    public SceneObject? myLoadText, myUI;

    public UIBgm? myExitBgm;
    public Animator? myAnimator;
    public string myFadeoutAnim = "fadeout";
    public List<Particles> myParticles = [];
    public Button? mySettingBtn;

    bool myChannelInited, myClientConfigInited;
    Routine? myConnectPanelCoro;

    protected override void WhenStarted()
    {
        if (ChannelManager.Instance is { } channel)
            if (channel.IsInit) ChannelInited();
            else channel.OnInitComplete += ChannelInited;
        if (ClientConfigManager.Instance is { } config)
            if (config.IsInit) ClientConfigInited();
            else config.OnInitComplete += ClientConfigInited;
    }

    protected override void WhenDestroyed()
    {
        ConnectManager.Instance.OnAAALinked -= HandleOnAAALinked;
        if (ChannelManager.Instance is { } channel) channel.OnInitComplete -= ChannelInited;
        if (ClientConfigManager.Instance is { } config) config.OnInitComplete -= ClientConfigInited;
        MyEventManager.OnPlayerConnect -= HandleOnPlayerConnect;
    }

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
        // The account comes from the machine, so nobody types it.
        if (myPasswordInputParent != null) myPasswordInputParent.Active = false;
        if (myNameInputParent != null) myNameInputParent.Active = false;
        if (myLoadText != null) myLoadText.Active = false;
        if (myUI != null) myUI.Active = true;
        myLoginBtn.Clicked += HandleOnLoginClick;
        if (ConnectManager.Instance.Reason is not { } reason) return;
        ConnectManager.Instance.Reason = null;
        MessageDialog.Popup(reason);
    }

    void HandleOnLoginClick()
    {
        if (!VersionManager.Instance.IsMatch(ChannelManager.Instance!.Version))
        {
            WindowManager.Instance?.Popup(WindowName.UPDATE_GAME_PANEL)?.Get<MessageDialog>()?.Init(LanguageManager.Instance.GetErrText(203));
            return;
        }
        if (SDKManager.Instance is not { } account || string.IsNullOrEmpty(account.GetUserName()) || string.IsNullOrEmpty(account.GetPassword()))
        {
            MessageDialog.Popup(LanguageManager.Instance.GetText("msg_username_empty"));
            return;
        }
        // A second click begins anew rather than twice.
        myConnectPanelCoro?.Stop();
        myConnectPanelCoro = this.After(ConnectingDelay, ShowConnectPanel);
        MyEventManager.OnPlayerConnect -= HandleOnPlayerConnect;
        MyEventManager.OnPlayerConnect += HandleOnPlayerConnect;
        ConnectManager.Instance.OnAAALinked -= HandleOnAAALinked;
        ConnectManager.Instance.OnAAALinked += HandleOnAAALinked;
        ConnectManager.Instance.LinkAAA(0);
    }

    void ShowConnectPanel()
    {
        myConnectPanelCoro = null;
        WindowManager.Instance?.Popup(WindowName.CONNECT_PANEL);
    }

    /// <summary>Also when the link was lost during the login and is back: nobody else would go on.</summary>
    void HandleOnAAALinked()
    {
        if (SDKManager.Instance is { } account) ConnectManager.Instance.Login(account.GetUserName()!, account.GetPassword()!);
    }

    void HandleOnPlayerConnect(bool enterLobby)
    {
        MyEventManager.OnPlayerConnect -= HandleOnPlayerConnect;
        ConnectManager.Instance.OnAAALinked -= HandleOnAAALinked;
        if (enterLobby) FadeOut();
        myConnectPanelCoro?.Stop();
        myConnectPanelCoro = null;
    }

    void FadeOut()
    {
        // Another press would log the player out again.
        myLoginBtn.Clicked -= HandleOnLoginClick;
        if (mySettingBtn != null) mySettingBtn.Interactable = false;
        myAnimator?.Play(myFadeoutAnim);
        foreach (var particles in myParticles) particles.Emits = false;
        WindowManager.Instance?.DestroyWindow(Obj, myDestroyDelay);
    }
}
