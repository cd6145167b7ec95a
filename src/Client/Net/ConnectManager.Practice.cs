using Common;
using Engine;

namespace Client;

/// <summary>
/// Reconnects after a practice server or a friend's server has been lost. A practice server ends with the game window that runs it, and
/// another window then starts a new server with the same data. A friend's server may restart or be unreachable for a while. The player is
/// logged in again automatically and keeps all open windows. Only the match may be lost.
/// </summary>
public sealed partial class ConnectManager
{
    /// <summary>The pause between retries. While no player is logged in, retries end after <see cref="MaxSearchSeconds"/>.</summary>
    const float RetrySeconds = 0.3f, MaxSearchSeconds = 10;

    /// <summary>
    /// How long to retry while a player is logged in. Allows for a restart of the server and for a short loss of the wireless connection.
    /// </summary>
    const float MaxOutageSeconds = 30;

    long connectionLostTime;

    /// <summary>Whether the server doesn't know the player's previous session.</summary>
    bool isNewServer;

    /// <summary>
    /// Whether the match connection waits for the player server, because only that server knows whether the match is still running.
    /// </summary>
    bool isMatchSuspended;

    /// <summary>The number of consecutive automatic logins that haven't led to a connection.</summary>
    int reloginCount;

    static bool IsPractice => ChannelManager.Instance.IsPractice;

    /// <summary>
    /// Whether to wait for the server to come back. A friend's server requires an earlier login, because its address may be wrong.
    /// </summary>
    static bool WaitsForServer => IsPractice || ChannelManager.Instance.CurrentServer.IsFriendServer && MeManager.MainPlayer != null;

    /// <summary>
    /// Returns whether another attempt is worthwhile after a failed one. Public servers get three attempts; practice servers and friends'
    /// servers get time to restart.
    /// </summary>
    bool CanRetry()
    {
        if (ErrCount == 1) connectionLostTime = Host.Current.Time.GetTimestamp();
        if (ErrCount < LINK_FAILED_COUNT) return true;
        var maxSeconds = MeManager.MainPlayer == null ? MaxSearchSeconds : MaxOutageSeconds;
        return WaitsForServer && Host.Current.Time.GetElapsedTime(connectionLostTime).TotalSeconds < maxSeconds;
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
        (GameStatus, isMatchSuspended) = (GameConnectStatus.Linking, true);
    }

    /// <summary>
    /// Logs in again after the server has rejected the session. A practice server that doesn't know the session is a new server. A friend's
    /// server may only have dropped the session, for example while the player's laptop was closed.
    /// </summary>
    /// <returns>Whether a login has been started.</returns>
    bool TryRelogin()
    {
        if (!WaitsForServer || reloginCount == LINK_FAILED_COUNT) return false;
        reloginCount++;
        isNewServer = MeManager.MainPlayer != null;
        Status = ConnectStatus.AAALinked;
        Login(SDKManager.Instance.GetUserName()!, SDKManager.Instance.GetPassword()!);
        return true;
    }

    /// <summary>Called when the player is connected again. Returns to a suspended match if the server is still the same.</summary>
    void ResumeSession()
    {
        if (isNewServer) HandleServerChange();
        else if (isMatchSuspended) LinkGame(1);
        (isNewServer, reloginCount) = (false, 0);
    }

    void HandleServerChange()
    {
        if (GameStatus != GameConnectStatus.NoneLink && MeManager.MainGame is not { End: true })
        {
            // Leave the match for now. A friend's server may still be running it, and then sends a message before the lobby opens.
            FailGame(IsPractice ? "server_closed_match" : "match_lost", null);
            return;
        }
        // No match is lost. A player who is still looking at a match result sees the reason later, in the lobby.
        UnlinkGame(true);
        if (!IsPractice) return;
        var reason = LanguageManager.Instance.GetText("server_closed");
        if (LobbyUIRoot.Instance == null) GameExitReason = reason;
        else BroadcastManager.Instance.SystemMsg(reason);
    }
}
