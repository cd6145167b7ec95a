using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>
/// Connects the client to its servers: to the account service for the login, then to the player server, and to a game server for each
/// match. A failed connection is retried immediately, usually up to three attempts in all. When the client gives up, it raises
/// <see cref="OnAnyLoginFailed"/> or <see cref="OnAnyConnectGameFailed"/>.
/// </summary>
public sealed partial class ConnectManager
{
    public const int LINK_FAILED_COUNT = 3;
    const string UserNameKey = "username", LastServerKey = "username_server";

    /// <summary>How long a connected server may take to answer a login request, in seconds.</summary>
    const float ResponseTimeoutSeconds = 10;

    public static ConnectManager Instance { get; } = new();

    /// <summary>Raised when a connection attempt starts, with the number of attempts that have failed before it.</summary>
    public event Action<int>? OnLinkAAA, OnLinkPlayer;

    public event Action? OnAAALinked, OnAAALinkError, OnAAALinkFailed, OnRegister, OnRegisterSuccess, OnLogin, OnLoginSuccess;
    public event Action? OnPlayerLinked, OnPlayerLinkError, OnPlayerLinkFailed;
    public event Action? OnConnectPlayer, OnConnectPlayerSuccess, OnReConnectPlayer, OnReConnectPlayerSuccess;

    /// <summary>Raised with a message for the player when a server rejects the request.</summary>
    public event Action<string>? OnRegisterError, OnLoginError, OnConnectPlayerError, OnReConnectPlayerError;

    /// <summary>Raised when the client gives up on logging in or on reaching the player server.</summary>
    public event Action? OnAnyLoginFailed;

    /// <summary>The reason why the player was sent back to the login window, or null once that window has shown it.</summary>
    public string? LogoutReason { get; set; }

    /// <summary>Whether the player was sent back to the login window because the server rejected the password.</summary>
    public bool IsLockedOut { get; private set; }

    /// <summary>The account that was logged in last, or "" before the first login.</summary>
    public static string LastUserName => Preferences.Current.Get(UserNameKey, "");

    /// <summary>
    /// Whether the last login was on the currently selected server. On another server, the same account name may belong to somebody else.
    /// </summary>
    public static bool IsLastServer => Preferences.Current.Get(LastServerKey, ServerAddress) == ServerAddress;

    static string ServerAddress => $"{ChannelManager.Instance.IP}:{ChannelManager.Instance.CurrentServer.port}";

    /// <summary>Whether the password of this machine's account is lost, so that the next login starts with a new account.</summary>
    public static bool HasLostAccount =>
        DeviceManager.UserName == null && LastUserName != "" && PasswordStore.Find(LastUserName) == null
        && PasswordStore.Find(SDKManager.Instance.GetUserName() ?? "") == null;

    public ConnectStatus Status { get; private set; }

    /// <summary>The number of the current connection attempt. Answers to earlier attempts are ignored.</summary>
    public int ConnectCookie { get; private set; }

    /// <summary>The number of consecutive failed attempts.</summary>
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

    /// <summary>Logs in over the connection to the account service. An account that the service doesn't know is registered first.</summary>
    public void Login(string userName, string password) => Login(userName, password, isNew: false);

    /// <param name="isNew">
    /// Whether the account has just been registered. If the service still doesn't know it, it isn't registered again.
    /// </param>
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
            // Don't register the account again after a lost session, because that would put a nameless player into the lobby.
            if (errCode == ErrCode.AAA_PLAYER_NOT_EXIST && !isNew && !isNewServer) Register(userName, password, -1);
            else HandleLogin(userName, password, response, errCode);
        });
        Status = ConnectStatus.Login;
        StartResponseTimeout(PlayerLink, () => cookie == ConnectCookie && Status == ConnectStatus.Login);
        OnLogin?.Invoke();
    }

    /// <param name="cookie">The connection attempt that the registration belongs to; -1 for the current one.</param>
    public void Register(string userName, string password, int cookie)
    {
        LogUtils.Info($"Register, userName: {userName}");
        if (cookie == -1) cookie = ConnectCookie;
        OperRegister.DoOperation(userName, password, (response, errCode) =>
        {
            if (cookie != ConnectCookie) return;
            if (errCode != 0)
            {
                HandleError("Register error, errcode: ", errCode, OnRegisterError);
                return;
            }
            LogUtils.Info("Register success");
            SaveAccount(response!.UserName, response.Password);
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
        var ownAccount = DeviceManager.MakeAccountName(userName, password);
        if (errCode == ErrCode.AAA_PASSWORD_ERROR && PasswordStore.Find(ownAccount) != null)
        {
            // After an earlier lockout, the player has used a new account. Log in with that account.
            Status = ConnectStatus.AAALinked;
            Login(ownAccount, password);
            return;
        }
        if (errCode != 0)
        {
            HandleError("Login error, errcode: ", errCode, OnLoginError);
            return;
        }
        LogUtils.Info("Login success");
        SaveAccount(userName, password);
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

    /// <param name="cookie">The connection attempt that the request belongs to.</param>
    public void ConnectPlayer(int cookie)
    {
        LogUtils.Info("ConnectPlayer");
        OperPMConnect.DoOperation(Me.PlayerId, Me.PlayerCookie, (_, errCode) =>
        {
            if (cookie != ConnectCookie) return;
            if (errCode == 0) HandleSuccess("ConnectPlayerSuccess", OnConnectPlayerSuccess);
            else HandleError("ConnectPlayerFailed, err: ", errCode, OnConnectPlayerError);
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
            if (errCode == 0) HandleSuccess("Reconnect Player success", OnReConnectPlayerSuccess);
            else HandleError("Reconnect Player error, errcode: ", errCode, OnReConnectPlayerError);
        });
        Status = ConnectStatus.ReConnectPlayer;
        StartResponseTimeout(PlayerLink, () => cookie == ConnectCookie && Status == ConnectStatus.ReConnectPlayer);
        OnReConnectPlayer?.Invoke();
    }

    void HandlePlayerLinkLost()
    {
        // Losing an established connection counts as the first failure, which leaves two more attempts.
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

    // ---- shared by both connections

    void HandleSuccess(string log, Action? onSuccess)
    {
        LogUtils.Info(log);
        Status = ConnectStatus.Success;
        ErrCount = 0;
        ResumeSession();
        onSuccess?.Invoke();
    }

    void HandleError(string log, int errCode, Action<string>? onError)
    {
        if (errCode == ErrCode.PLAYER_COOKIE_ERROR && TryRelogin()) return;
        var message = ErrUtils.ErrStr(errCode);
        LogUtils.Error(log + message);
        FailLogin(message, () => onError?.Invoke(message));
        IsLockedOut = errCode == ErrCode.AAA_PASSWORD_ERROR;
    }

    /// <summary>
    /// Closes all connections and resets everything that is known about the player, so that the next login starts afresh.
    /// </summary>
    /// <param name="reason">The reason that the login window shows, or null to show none.</param>
    public void Leave(string? reason)
    {
        UnlinkPlayer(true);
        UnlinkGame(true);
        Me.ResetAll();
        (LogoutReason, GameExitReason, IsLockedOut) = (reason, null, false);
        (isNewServer, reloginCount) = (false, 0);
        UserOperateBlockManager.Instance.ResetBlock();
    }

    void FailLogin(string reason, Action? notify)
    {
        Leave(reason);
        LogUtils.Info("OnAnyLoginFailed");
        OnAnyLoginFailed?.Invoke();
        notify?.Invoke();
    }

    /// <summary>
    /// Saves the account that has just logged in, with its password in a separate file that only the user can read. Without a host
    /// platform, a saved password is never replaced: the login has used it anyway, and a server could otherwise overwrite the password of
    /// any account by answering with its name.
    /// </summary>
    static void SaveAccount(string userName, string password) => SafeInvoke.Run(() =>
    {
        Preferences.Current.Set(UserNameKey, userName);
        Preferences.Current.Set(LastServerKey, ServerAddress);
        if (DeviceManager.Host != null || PasswordStore.Find(userName) == null) PasswordStore.Save(userName, password);
    });

    static void Connect(KeelNetwork link, string ip, int port, Action onLost, Action onLinked)
    {
        // A server behind a router doesn't know its address on the internet. It runs all services, so use the address that already works.
        if (ip == "") (ip, port) = (PlayerLink.ServerAddress ?? ChannelManager.Instance.IP, ChannelManager.Instance.Port);
        link.ErrorListener = link.CloseListener = _ => onLost();
        link.Connect(DeviceManager.GetIP(ip), port, (_, _) => onLinked());
    }

    /// <summary>Treats a server that accepts the connection but never answers like a lost connection.</summary>
    static void StartResponseTimeout(KeelNetwork link, Func<bool> isWaiting) => MyKeelNetwork.Instance.After(ResponseTimeoutSeconds, () =>
    {
        if (!isWaiting()) return;
        var onLost = link.CloseListener!;
        Close(link);
        onLost(new NetMessage(NetCore.NetMessageType.DISCONNECTED));
    });

    static void Close(KeelNetwork link)
    {
        link.ErrorListener = link.CloseListener = null;
        link.Close();
    }
}
