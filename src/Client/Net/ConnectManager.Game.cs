using Common;
using KeelNetClient;

namespace Client;

/// <summary>
/// The connection to a match. It is independent of the connection to the player server: a match can fail while the player stays in the
/// lobby.
/// </summary>
public sealed partial class ConnectManager
{
    /// <summary>Raised when a connection attempt starts, with the number of attempts that have failed before it.</summary>
    public event Action<int>? OnLinkGame;

    public event Action? OnGameLinked, OnGameLinkError, OnGameLinkFailed;
    public event Action? OnConnectGame, OnConnectGameSuccess, OnReConnectGame, OnReConnectGameSuccess;

    /// <summary>Raised with a message for the player when the game server rejects the request.</summary>
    public event Action<string>? OnConnectGameError, OnReConnectGameError;

    /// <summary>Raised when the client gives up on entering or returning to a match.</summary>
    public event Action? OnAnyConnectGameFailed;

    public GameConnectStatus GameStatus { get; private set; }

    /// <summary>The number of the current connection attempt. Answers to earlier attempts are ignored.</summary>
    public int GameConnectCookie { get; private set; }

    /// <summary>The number of consecutive failed attempts.</summary>
    public int GameErrCount { get; private set; }

    /// <summary>The reason why the player had to leave the match, or null once the lobby has shown it.</summary>
    public string? GameExitReason { get; set; }

    static KeelNetwork GameLink => MyKeelNetwork.Instance.GameNetwork;

    public void LinkGame(int errCount)
    {
        GameConnectCookie++;
        if (GameStatus != GameConnectStatus.NoneLink) UnlinkGame(false);
        GameErrCount = errCount;
        LogUtils.Info($"Link Game, ip: {Me.GameServerIp} port : {Me.GameServerPort} cookie: {GameConnectCookie}");
        Connect(GameLink, Me.GameServerIp, Me.GameServerPort, HandleGameLinkLost, () =>
        {
            LogUtils.Info("GameLinked");
            GameStatus = GameConnectStatus.Linked;
            OnGameLinked?.Invoke();
            if (MeManager.MainGame != null) ReconnectGame(GameConnectCookie);
            else ConnectGame(GameConnectCookie);
        });
        GameStatus = GameConnectStatus.Linking;
        OnLinkGame?.Invoke(errCount);
    }

    public void UnlinkGame(bool resetErrCount)
    {
        LogUtils.Info("UnlinkGame");
        Close(GameLink);
        // A player who has left the match while it was suspended must not return to it.
        (GameStatus, isMatchSuspended) = (GameConnectStatus.NoneLink, false);
        if (resetErrCount) GameErrCount = 0;
    }

    /// <param name="cookie">The connection attempt that the request belongs to.</param>
    public void ConnectGame(int cookie)
    {
        LogUtils.Info("ConnectGame");
        RequestGame(cookie, errCode =>
        {
            if (errCode == 0) HandleGameSuccess("ConnectGameSuccess", OnConnectGameSuccess);
            else HandleGameError("ConnectGameFailed, err: ", errCode, OnConnectGameError);
        });
        GameStatus = GameConnectStatus.Connecting;
        OnConnectGame?.Invoke();
    }

    /// <summary>Sends the same request as <see cref="ConnectGame"/>: the game server recognises a returning player.</summary>
    public void ReconnectGame(int cookie)
    {
        LogUtils.Info("ReconnectGame");
        RequestGame(cookie, errCode =>
        {
            if (errCode == 0) HandleGameSuccess("Reconnect game success", OnReConnectGameSuccess);
            else HandleGameError("Reconnect game error, errcode: ", errCode, OnReConnectGameError);
        });
        GameStatus = GameConnectStatus.Reconnecting;
        OnReConnectGame?.Invoke();
    }

    void RequestGame(int cookie, Action<int> handleReply)
    {
        StartResponseTimeout(GameLink, IsWaiting);
        OperGaMaConnect.DoOperation(MeManager.MainPlayer!.Id, Me.GameCookie, (_, errCode) =>
        {
            if (cookie == GameConnectCookie) handleReply(errCode);
        });

        bool IsWaiting() => cookie == GameConnectCookie && GameStatus is GameConnectStatus.Connecting or GameConnectStatus.Reconnecting;
    }

    void HandleGameSuccess(string log, Action? onSuccess)
    {
        LogUtils.Info(log);
        GameStatus = GameConnectStatus.Success;
        GameErrCount = 0;
        onSuccess?.Invoke();
    }

    void HandleGameError(string log, int errCode, Action<string>? onError)
    {
        var message = ErrUtils.ErrStr(errCode);
        LogUtils.Info(log + message);
        FailGame("msg_game_not_exist", () => onError?.Invoke(message));
    }

    void HandleGameLinkLost()
    {
        // Losing an established connection counts as the first failure, which leaves two more attempts.
        GameErrCount = GameStatus == GameConnectStatus.Success ? 1 : GameErrCount + 1;
        if (GameErrCount < LINK_FAILED_COUNT)
        {
            LogUtils.Info("Link Game error, Relink...");
            OnGameLinkError?.Invoke();
            GameStatus = GameConnectStatus.NoneLink;
            LinkGame(GameErrCount);
            return;
        }
        LogUtils.Info("Link Game failed.");
        var runningModeId = MeManager.MainGame is { End: false } game ? game.Info.ClassId : 0;
        FailGame(runningModeId > 0 ? "msg_game_lost" : "msg_game_not_exist", OnGameLinkFailed, runningModeId);
    }

    /// <param name="runningModeId">The mode of the match if it continues without the player, otherwise 0.</param>
    void FailGame(string reason, Action? notify, int runningModeId = 0)
    {
        Me.ResetGame();
        UnlinkGame(true);
        (GameExitReason, Me.ReEnterGameClassId) = (LanguageManager.Instance.GetText(reason), runningModeId);
        LogUtils.Info("OnAnyConnectGameFailed");
        OnAnyConnectGameFailed?.Invoke();
        notify?.Invoke();
    }
}
