using Common;
using Engine;

namespace Client;

/// <summary>
/// Recovery after the loss of a practice server or a friend's server. A practice server ends with the game window that runs it, and another
/// window then starts the next one with the same data. A friend's server may restart or be unreachable for a while. The player is logged in
/// again automatically and keeps all open windows. Only the match may be lost.
/// </summary>
public sealed partial class ConnectManager
{
    /// <summary>The pause between two attempts, and the time after which the search for the next server ends, in seconds.</summary>
    const float RetrySeconds = 0.3f, MaxSearchSeconds = 10;

    /// <summary>
    /// How long to wait for a server on which the player was logged in, in seconds. Restarting a server takes a moment, and a wireless
    /// connection drops for about as long.
    /// </summary>
    const float MaxOutageSeconds = 30;

    long lostAt;

    /// <summary>Whether the player has logged in to a server that knows nothing about the previous session.</summary>
    bool isNewServer;

    /// <summary>
    /// Whether returning to the match is postponed until the player server is back. Only that server knows whether the match still runs.
    /// </summary>
    bool isMatchWaiting;

    /// <summary>How many automatic logins in a row haven't led to a connection.</summary>
    int reloginCount;

    static bool IsPractice => ChannelManager.Instance.IsPractice;

    /// <summary>
    /// Whether to wait for the server to come back. For a friend's server, this is only so if the player was logged in there before,
    /// because its address may be wrong.
    /// </summary>
    static bool WaitsForServer => IsPractice || ChannelManager.Instance.CurrentServer.IsFriendServer && MeManager.MainPlayer != null;

    /// <summary>
    /// Returns whether another attempt is worthwhile after a failed one. Public servers get three attempts; practice servers and friends'
    /// servers get time to restart.
    /// </summary>
    bool CanRetry()
    {
        if (ErrCount == 1) lostAt = Host.Current.Time.GetTimestamp();
        if (ErrCount < LINK_FAILED_COUNT) return true;
        var maxSeconds = MeManager.MainPlayer == null ? MaxSearchSeconds : MaxOutageSeconds;
        return WaitsForServer && Host.Current.Time.GetElapsedTime(lostAt).TotalSeconds < maxSeconds;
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
    /// Logs in again after the server has refused the session. A practice server that doesn't know the session is a new one. A friend's
    /// server may only have dropped it, for example while the player's laptop was closed.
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

    /// <summary>Called when the player is connected again. Returns to the postponed match if the server is still the same.</summary>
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
            // If a friend's server still runs the match, it asks the player in a moment whether to return to it.
            FailGame(IsPractice ? "server_closed_match" : "msg_game_lost", null);
            return;
        }
        // There was no match, or it has ended. A player who is still looking at the result reads the reason later, in the lobby.
        UnlinkGame(true);
        if (!IsPractice) return;
        var reason = LanguageManager.Instance.GetText("server_closed");
        if (LobbyUIRoot.Instance == null) GameExitReason = reason;
        else BroadcastManager.Instance.SystemMsg(reason);
    }
}
