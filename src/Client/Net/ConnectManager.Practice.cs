using Common;
using Engine;

namespace Client;

/// <summary>
/// The practice server goes with the window that brought it, and another window brings the next one with the same data. One that a friend
/// runs for all may be started anew, or be out of reach for a while. Whoever was logged in is let in there by himself and keeps all that he
/// has open. Only his match may be gone.
/// </summary>
public sealed partial class ConnectManager
{
    /// <summary>Seconds between two looks for the next server, and those after which there won't be one.</summary>
    const float RetrySeconds = 0.3f, MaxSearchSeconds = 10;

    /// <summary>
    /// So many seconds a server is looked for on which the player was: somebody needs some to start it anew, and a wireless line drops for
    /// as long.
    /// </summary>
    const float MaxOutageSeconds = 30;

    long lostAt;

    /// <summary>Whether the player has been let in by a server that doesn't know what he did on the last one.</summary>
    bool isNewServer;

    /// <summary>Whether the way into the match waits for the player server. Only that tells whether the match still runs.</summary>
    bool isMatchWaiting;

    /// <summary>How often in a row the player has logged in anew and wasn't let in.</summary>
    int reloginCount;

    static bool IsPractice => ChannelManager.Instance.IsPractice;

    /// <summary>Whether the player waits for his server to come back. At a friend's he must have been before: the address may be wrong.</summary>
    static bool WaitsForServer => IsPractice || ChannelManager.Instance.CurrentServer.IsFriendServer && MeManager.MainPlayer != null;

    /// <summary>
    /// Whether a link that has failed again is worth another attempt. Distant servers get three, the next practice server gets time
    /// to start.
    /// </summary>
    bool CanRetry()
    {
        if (ErrCount == 1) lostAt = Host.Current.Time.GetTimestamp();
        if (ErrCount < LINK_FAILED_COUNT) return true;
        var patience = MeManager.MainPlayer == null ? MaxSearchSeconds : MaxOutageSeconds;
        return WaitsForServer && Host.Current.Time.GetElapsedTime(lostAt).TotalSeconds < patience;
    }

    void Retry(Action link)
    {
        if (!WaitsForServer)
        {
            link();
            return;
        }
        var cookie = ++ConnectCookie;
        MyKeelNetwork.Instance.After(RetrySeconds, () => { if (cookie == ConnectCookie) link(); });
    }

    void LinkNextPlayerServer()
    {
        if (IsPractice) (Me.PlayerServerIp, Me.PlayerServerPort) = (ChannelManager.Instance.IP, ChannelManager.Instance.Port);
        LinkPlayer();
    }

    void SuspendGameLink()
    {
        if (!WaitsForServer || GameStatus == GameConnectStatus.NoneLink) return;
        Close(GameLink);
        (GameStatus, isMatchWaiting) = (GameConnectStatus.Linking, true);
    }

    /// <summary>
    /// A practice server that doesn't know the player's login is another one than before. A friend's may only have forgotten him, while his
    /// laptop was closed.
    /// </summary>
    /// <returns>Whether he is let in by himself.</returns>
    bool TryRelogin()
    {
        if (!WaitsForServer || reloginCount == LINK_FAILED_COUNT) return false;
        reloginCount++;
        isNewServer = MeManager.MainPlayer != null;
        Status = ConnectStatus.AAALinked;
        Login(SDKManager.Instance.GetUserName()!, SDKManager.Instance.GetPassword()!);
        return true;
    }

    /// <summary>The player is back. A match that has waited goes on if its server does.</summary>
    void ResumeSession()
    {
        if (isNewServer) HandleServerChange();
        else if (isMatchWaiting) LinkGame(1);
        (isNewServer, isMatchWaiting, reloginCount) = (false, false, 0);
    }

    void HandleServerChange()
    {
        if (GameStatus != GameConnectStatus.NoneLink && MeManager.MainGame is not { End: true })
        {
            // If a friend's server still has it, the player is asked back in a moment.
            FailGame(IsPractice ? "server_closed_match" : "msg_game_lost", null);
            return;
        }
        // Who sees his result sees it to its end, and is told in the lobby.
        UnlinkGame(true);
        if (!IsPractice) return;
        var reason = LanguageManager.Instance.GetText("server_closed");
        if (LobbyUIRoot.Instance == null) GameExitReason = reason;
        else BroadcastManager.Instance.SystemMsg(reason);
    }
}
