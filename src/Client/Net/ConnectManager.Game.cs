using Common;
using KeelNetClient;

namespace Client;

/// <summary>
/// The way into a match. It knows nothing of the way to the player server: a match can fail while the player stays in the lobby.
/// </summary>
public sealed partial class ConnectManager
{
    /// <summary>A connect begins. The number tells how many have failed before it.</summary>
    public event Action<int>? OnLinkGame;

    public event Action? OnGameLinked, OnGameLinkError, OnGameLinkFailed;
    public event Action? OnConnectGame, OnConnectGameSuccess, OnReConnectGame, OnReConnectGameSuccess;

    /// <summary>The game server has refused. The text tells the player why.</summary>
    public event Action<string>? OnConnectGameError, OnReConnectGameError;

    /// <summary>The way into the match has failed for good.</summary>
    public event Action? OnAnyConnectGameFailed;

    public GameConnectStatus GameStatus { get; private set; }

    /// <summary>Counts the attempts; answers to an older one are ignored.</summary>
    public int GameConnectCookie { get; private set; }

    /// <summary>How often the current link has failed.</summary>
    public int GameErrCount { get; private set; }

    /// <summary>Why the player isn't in his match any more, until the lobby has told him.</summary>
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
        GameStatus = GameConnectStatus.NoneLink;
        if (resetErrCount) GameErrCount = 0;
    }

    /// <param name="cookie">The attempt that the request belongs to.</param>
    public void ConnectGame(int cookie)
    {
        LogUtils.Info("ConnectGame");
        RequestGame(cookie, () => OnConnectGameSuccess?.Invoke(), text => OnConnectGameError?.Invoke(text));
        GameStatus = GameConnectStatus.Connecting;
        OnConnectGame?.Invoke();
    }

    /// <summary>The same request: the game server knows who was there before.</summary>
    public void ReconnectGame(int cookie)
    {
        LogUtils.Info("ReconnectGame");
        RequestGame(cookie, () => OnReConnectGameSuccess?.Invoke(), text => OnReConnectGameError?.Invoke(text));
        GameStatus = GameConnectStatus.Reconnecting;
        OnReConnectGame?.Invoke();
    }

    void RequestGame(int cookie, Action success, Action<string> error)
    {
        StartResponseTimeout(GameLink, IsWaiting);
        OperGaMaConnect.DoOperation(MeManager.MainPlayer!.Id, Me.GameCookie, (_, errCode) =>
        {
            if (cookie != GameConnectCookie) return;
            if (errCode == 0)
            {
                GameStatus = GameConnectStatus.Success;
                GameErrCount = 0;
                success();
                return;
            }
            var text = ErrUtils.ErrStr(errCode);
            LogUtils.Info($"Connect game error, errcode: {text}");
            FailGame("msg_game_not_exist", () => error(text));
        });

        bool IsWaiting() => cookie == GameConnectCookie && GameStatus is GameConnectStatus.Connecting or GameConnectStatus.Reconnecting;
    }

    void HandleGameLinkLost()
    {
        // Who was in the match has lost one link and gets two more.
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
        var left = MeManager.MainGame is { End: false } game ? game.Info.ClassId : 0;
        FailGame(left > 0 ? "msg_game_lost" : "no_connection", OnGameLinkFailed, left);
    }

    /// <param name="left">The mode of the match that goes on without the player; 0 for none.</param>
    void FailGame(string reason, Action? what, int left = 0)
    {
        Me.ResetGame();
        UnlinkGame(true);
        (GameExitReason, Me.ReEnterGameClassId) = (LanguageManager.Instance.GetText(reason), left);
        LogUtils.Info("OnAnyConnectGameFailed");
        OnAnyConnectGameFailed?.Invoke();
        what?.Invoke();
    }
}
