using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Leads the client to its servers: to the account service, which lets it in, from there to the player server, and into matches.
/// A link that fails is tried again at once, three times in all; what fails for good ends in <see cref="OnAnyLoginFailed"/> or
/// <see cref="OnAnyConnectGameFailed"/>.
/// </summary>
public sealed partial class ConnectManager
{
    public const int LINK_FAILED_COUNT = 3;
    const string UserNameKey = "username", LastServerKey = "username_server";

    /// <summary>Seconds that a server may take to let in whoever is linked to it.</summary>
    const float ResponseTimeoutSeconds = 10;

    public static ConnectManager Instance { get; } = new();

    /// <summary>A connect begins. The number tells how many have failed before it.</summary>
    public event Action<int>? OnLinkAAA, OnLinkPlayer;

    public event Action? OnAAALinked, OnAAALinkError, OnAAALinkFailed, OnRegister, OnRegisterSuccess, OnLogin, OnLoginSuccess;
    public event Action? OnPlayerLinked, OnPlayerLinkError, OnPlayerLinkFailed;
    public event Action? OnConnectPlayer, OnConnectPlayerSuccess, OnReConnectPlayer, OnReConnectPlayerSuccess;

    /// <summary>A server has refused. The text tells the player why.</summary>
    public event Action<string>? OnRegisterError, OnLoginError, OnConnectPlayerError, OnReConnectPlayerError;

    /// <summary>The way to the player server has failed for good.</summary>
    public event Action? OnAnyLoginFailed;

    /// <summary>Why the player was sent back to the login, until the login window has told him.</summary>
    public string? LogoutReason { get; set; }

    /// <summary>Whether that was because the account has another password.</summary>
    public bool IsLockedOut { get; private set; }

    /// <summary>The account that was let in last; "" before the first.</summary>
    public static string LastUserName => Preferences.Current.Get(UserNameKey, "");

    /// <summary>Whether the chosen server is the one that has let in that account. On others its name may be somebody else's.</summary>
    public static bool IsLastServer => Preferences.Current.Get(LastServerKey, ServerAddress) == ServerAddress;

    static string ServerAddress => $"{ChannelManager.Instance.IP}:{ChannelManager.Instance.CurrentServer.port}";

    /// <summary>Whether that was this machine's own and its password is gone, so that the next login is somebody new.</summary>
    public static bool HasLostAccount =>
        DeviceManager.UserName == null && LastUserName != "" && PasswordStore.Find(LastUserName) == null
        && PasswordStore.Find(SDKManager.Instance.GetUserName() ?? "") == null;

    public ConnectStatus Status { get; private set; }

    /// <summary>Counts the attempts; answers to an older one are ignored.</summary>
    public int ConnectCookie { get; private set; }

    /// <summary>How often the current link has failed.</summary>
    public int ErrCount { get; private set; }

    static KeelNetwork PlayerLink => MyKeelNetwork.Instance.PlayerNetwork;
    static MeManager Me => MeManager.Instance;

    // ---- the account service

    public void LinkAAA(int errCount)
    {
        ConnectCookie++;
        if (Status != ConnectStatus.NoneLink)
        {
            UnlinkAAA(false);
            Me.ResetAll();
        }
        ErrCount = errCount;
        var server = ChannelManager.Instance;
        LogUtils.Info($"Link AAA, ip: {server.IP} port : {server.Port} cookie: {ConnectCookie} errCount: {errCount}");
        Connect(PlayerLink, server.IP, server.Port, HandleAAALinkLost, () =>
        {
            LogUtils.Info("AAA Linked");
            Status = ConnectStatus.AAALinked;
            OnAAALinked?.Invoke();
        });
        Status = ConnectStatus.LinkAAA;
        OnLinkAAA?.Invoke(errCount);
    }

    public void UnlinkAAA(bool resetErrCount) => UnlinkPlayer(resetErrCount);

    /// <summary>Logs in over the link to the account service. An account that it doesn't know is made first.</summary>
    public void Login(string userName, string password) => Login(userName, password, isNew: false);

    /// <param name="isNew">The account has just been made. One that its server doesn't know all the same isn't made again.</param>
    void Login(string userName, string password, bool isNew)
    {
        LogUtils.Info("Login...");
        if (Status != ConnectStatus.AAALinked)
        {
            LogUtils.Error("AAA not linked while login");
            return;
        }
        var cookie = ++ConnectCookie;
        OperLogin.DoOperation(userName, password, (response, errCode) =>
        {
            // Who was here a moment ago and isn't known any more reads so. He would stand in the lobby as somebody without a name.
            if (errCode == ErrCode.AAA_PLAYER_NOT_EXIST && !isNew && !isNewServer) Register(userName, password, -1);
            else HandleLogin(userName, password, response, errCode);
        });
        Status = ConnectStatus.Login;
        StartResponseTimeout(PlayerLink, () => cookie == ConnectCookie && Status == ConnectStatus.Login);
        OnLogin?.Invoke();
    }

    /// <param name="cookie">The attempt that the account is for; -1 for the current one.</param>
    public void Register(string userName, string password, int cookie)
    {
        LogUtils.Info($"Register, userName: {userName}");
        if (cookie == -1) cookie = ConnectCookie;
        OperRegister.DoOperation(userName, password, (response, errCode) =>
        {
            if (cookie != ConnectCookie) return;
            if (errCode != 0)
            {
                HandleRefusal("Register error, errcode: ", errCode, OnRegisterError);
                return;
            }
            LogUtils.Info("Register success");
            Remember(response!.UserName, response.Password);
            Status = ConnectStatus.AAALinked;
            OnRegisterSuccess?.Invoke();
            Login(response.UserName, response.Password, isNew: true);
        });
        Status = ConnectStatus.Register;
        StartResponseTimeout(PlayerLink, () => cookie == ConnectCookie && Status == ConnectStatus.Register);
        OnRegister?.Invoke();
    }

    void HandleLogin(string userName, string password, AAALoginResponse? response, int errCode)
    {
        var own = DeviceManager.MakeAccountName(userName, password);
        if (errCode == ErrCode.AAA_PASSWORD_ERROR && PasswordStore.Find(own) != null)
        {
            // Whoever was locked out before has begun anew.
            Status = ConnectStatus.AAALinked;
            Login(own, password);
            return;
        }
        if (errCode != 0)
        {
            HandleRefusal("Login error, errcode: ", errCode, OnLoginError);
            return;
        }
        LogUtils.Info("Login success");
        Remember(userName, password);
        (Me.PlayerServerIp, Me.PlayerServerPort) = (response!.Ip, response.Port);
        (Me.PlayerManagerHandle, Me.PlayerId, Me.PlayerCookie) = (response.ManagerHandle, response.PlayerId, response.Cookie);
        Status = ConnectStatus.LoginComplete;
        OnLoginSuccess?.Invoke();
        UnlinkAAA(false);
        LinkPlayer();
    }

    void HandleAAALinkLost()
    {
        ErrCount++;
        if (CanRetry())
        {
            LogUtils.Info("Link AAA error, ReLink...");
            Status = ConnectStatus.NoneLink;
            OnAAALinkError?.Invoke();
            Retry(() => LinkAAA(ErrCount));
            return;
        }
        LogUtils.Info("Link AAA failed.");
        FailLogin(LanguageManager.Instance.GetText("no_connection"), OnAAALinkFailed);
    }

    // ---- the player server

    public void LinkPlayer()
    {
        ConnectCookie++;
        if (Status != ConnectStatus.LoginComplete) UnlinkPlayer(false);
        LogUtils.Info($"Link Player, ip: {Me.PlayerServerIp} port : {Me.PlayerServerPort}");
        Connect(PlayerLink, Me.PlayerServerIp, Me.PlayerServerPort, HandlePlayerLinkLost, () =>
        {
            LogUtils.Info("PlayerLinked");
            Status = ConnectStatus.PlayerLinked;
            OnPlayerLinked?.Invoke();
            if (MeManager.MainPlayer != null) ReconnectPlayer(ConnectCookie);
            else ConnectPlayer(ConnectCookie);
        });
        Status = ConnectStatus.LinkPlayer;
        OnLinkPlayer?.Invoke(ErrCount);
    }

    public void UnlinkPlayer(bool resetErrCount)
    {
        ConnectCookie++;
        Close(PlayerLink);
        Status = ConnectStatus.NoneLink;
        if (resetErrCount) ErrCount = 0;
    }

    /// <param name="cookie">The attempt that the request belongs to.</param>
    public void ConnectPlayer(int cookie)
    {
        LogUtils.Info("ConnectPlayer");
        OperPMConnect.DoOperation(Me.PlayerId, Me.PlayerCookie, (_, errCode) =>
        {
            if (cookie != ConnectCookie) return;
            if (errCode == 0) Succeed("ConnectPlayerSuccess", OnConnectPlayerSuccess);
            else HandleRefusal("ConnectPlayerFailed, err: ", errCode, OnConnectPlayerError);
        });
        Status = ConnectStatus.ConnectPlayer;
        StartResponseTimeout(PlayerLink, () => cookie == ConnectCookie && Status == ConnectStatus.ConnectPlayer);
        OnConnectPlayer?.Invoke();
    }

    public void ReconnectPlayer(int cookie)
    {
        LogUtils.Info("ReconnectPlayer");
        OperPMReconnect.DoOperation(Me.PlayerId, Me.PlayerCookie, (_, errCode) =>
        {
            if (cookie != ConnectCookie) return;
            if (errCode == 0) Succeed("Reconnect Player success", OnReConnectPlayerSuccess);
            else HandleRefusal("Reconnect Player error, errcode: ", errCode, OnReConnectPlayerError);
        });
        Status = ConnectStatus.ReConnectPlayer;
        StartResponseTimeout(PlayerLink, () => cookie == ConnectCookie && Status == ConnectStatus.ReConnectPlayer);
        OnReConnectPlayer?.Invoke();
    }

    void HandlePlayerLinkLost()
    {
        // Who was connected has lost one link and gets two more.
        ErrCount = Status == ConnectStatus.Success ? 1 : ErrCount + 1;
        if (CanRetry())
        {
            LogUtils.Info("Link error, Relink...");
            SuspendGameLink();
            OnPlayerLinkError?.Invoke();
            Status = ConnectStatus.LoginComplete;
            Retry(LinkNextPlayerServer);
            return;
        }
        LogUtils.Info("Link failed.");
        FailLogin(LanguageManager.Instance.GetText("no_connection"), OnPlayerLinkFailed);
    }

    // ---- what both have in common

    void Succeed(string log, Action? success)
    {
        LogUtils.Info(log);
        Status = ConnectStatus.Success;
        ErrCount = 0;
        ResumeSession();
        success?.Invoke();
    }

    void HandleRefusal(string log, int errCode, Action<string>? error)
    {
        if (errCode == ErrCode.PLAYER_COOKIE_ERROR && TryRelogin()) return;
        var text = ErrUtils.ErrStr(errCode);
        LogUtils.Error(log + text);
        FailLogin(text, () => error?.Invoke(text));
        IsLockedOut = errCode == ErrCode.AAA_PASSWORD_ERROR;
    }

    /// <summary>Ends all links, and with them all that the player waits for. The next login begins from nothing.</summary>
    /// <param name="reason">What the login window tells the player; nothing if he knows.</param>
    public void Leave(string? reason)
    {
        UnlinkPlayer(true);
        UnlinkGame(true);
        Me.ResetAll();
        (LogoutReason, GameExitReason, IsLockedOut) = (reason, null, false);
        (isNewServer, isMatchWaiting, reloginCount) = (false, false, 0);
        UserOperateBlockManager.Instance.ResetBlock();
    }

    void FailLogin(string reason, Action? what)
    {
        Leave(reason);
        LogUtils.Info("OnAnyLoginFailed");
        OnAnyLoginFailed?.Invoke();
        what?.Invoke();
    }

    /// <summary>
    /// Remembers the account that was let in last. The password is kept apart, where only the user can read it. Without a platform it comes
    /// from there: a server may call an account as it likes, and changes none that is kept.
    /// </summary>
    static void Remember(string userName, string password) => SafeInvoke.Run(() =>
    {
        Preferences.Current.Set(UserNameKey, userName);
        Preferences.Current.Set(LastServerKey, ServerAddress);
        if (DeviceManager.Host != null || PasswordStore.Find(userName) == null) PasswordStore.Save(userName, password);
    });

    static void Connect(KeelNetwork link, string ip, int port, Action lost, Action linked)
    {
        link.ErrorListener = link.CloseListener = _ => lost();
        link.Connect(DeviceManager.GetIP(ip), port, (_, _) => linked());
    }

    /// <summary>A server that is there and never answers is as good as none.</summary>
    static void StartResponseTimeout(KeelNetwork link, Func<bool> isWaiting) => MyKeelNetwork.Instance.After(ResponseTimeoutSeconds, () =>
    {
        if (!isWaiting()) return;
        var lost = link.CloseListener!;
        Close(link);
        lost(new NetMessage(NetCore.NetMessageType.DISCONNECTED));
    });

    static void Close(KeelNetwork link)
    {
        link.ErrorListener = link.CloseListener = null;
        link.Close();
    }
}
