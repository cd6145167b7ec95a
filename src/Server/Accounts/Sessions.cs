using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using Common;

namespace Server;

/// <summary>All players who are logged in, and the requests by which clients connect with the cookie from their login.</summary>
sealed class Sessions
{
    /// <summary>Players have higher addresses than services.</summary>
    const int FirstHandle = 1000;

    /// <summary>How long a client may take to connect after its login.</summary>
    const int LoginTimeoutSeconds = 60;

    /// <summary>
    /// Limits how often a player can connect, because the whole record is sent each time. Clients with a bad connection may need to
    /// reconnect every two seconds.
    /// </summary>
    readonly RateLimit<int> connectLimit = new(20, seconds: 10);

    readonly DataStore store;
    readonly Outbox outbox;
    readonly Dictionary<int, Session> activeSessions = [];

    // Players who have logged in but haven't connected with their cookie yet. Until they do, an earlier session stays active.
    readonly Dictionary<int, Session> pendingSessions = [];
    int lastHandle = FirstHandle;

    public Sessions(DataStore store, Outbox outbox)
    {
        (this.store, this.outbox) = (store, outbox);
        Requests.Add<IntArrayRequest>(ReqType.PM_CONNECT, Connect);
        Requests.Add<IntArrayRequest>(ReqType.PM_RECONNECT, Reconnect);
    }

    /// <summary>Raised when a player has connected after a login, before their record is sent.</summary>
    public event Action<Session>? LoggedIn;

    /// <summary>
    /// Raised when a player's whole record was sent: after a login, after a reconnect if messages may have been lost, or because the
    /// server changed the record.
    /// </summary>
    public event Action<Session>? RecordSent;

    public RequestTable<Call> Requests { get; } = new();

    public IReadOnlyCollection<Session> Active => activeSessions.Values;

    /// <summary>Returns the session of a player who is connected, or was until a moment ago.</summary>
    public Session? Find(int playerId) => activeSessions.GetValueOrDefault(playerId);

    public bool IsOnline(int playerId) => Find(playerId)?.Link != null;

    /// <summary>Creates a session for a player who has logged in. It becomes active when the client connects with its cookie.</summary>
    public Session CreatePending(int playerId)
    {
        lastHandle++;
        var session = new Session(playerId, NewCookie(), lastHandle, store, outbox) { LastWritten = Find(playerId)?.LastWritten ?? [] };
        pendingSessions[playerId] = session;
        return session;
    }

    /// <summary>Returns a number that can't be guessed.</summary>
    public static int NewCookie() => RandomNumberGenerator.GetInt32(1, int.MaxValue);

    /// <summary>Checks the cookie that a client has sent for a player. A client that keeps sending wrong cookies is disconnected.</summary>
    /// <param name="expected">The player's cookie, or null if there is no such player.</param>
    public static bool CheckCookie(Link link, [NotNullWhen(true)] int? expected, int cookie)
    {
        if (expected == cookie) return true;
        link.CountFailedAttempt();
        return false;
    }

    public void HandleDisconnect(Link link)
    {
        if (link.Session is { } session) session.Link = null;
    }

    /// <summary>Removes players who have been away for too long.</summary>
    public void Step()
    {
        foreach (var (id, session) in pendingSessions)
            if (session.Absence.TotalSeconds > LoginTimeoutSeconds)
                pendingSessions.Remove(id);
        foreach (var (id, session) in activeSessions)
            if (session.Absence.TotalSeconds > Const.PLAYER_OFFLINE_DISCONNECT_TIME)
                activeSessions.Remove(id);
    }

    /// <summary>Ends a player's session and tells the player why.</summary>
    public void EndSession(Session session, int msgType)
    {
        session.Push(msgType);
        activeSessions.Remove(session.Id);
        if (session.Link is { } link) link.CloseSoon();
        session.Link = null;
    }

    /// <summary>Sends a player's record after the server has changed it. Players who are away get it when they come back.</summary>
    public void Refresh(Session session)
    {
        session.SendRecord(enterLobby: false);
        if (session.Link != null) RecordSent?.Invoke(session);
    }

    /// <summary>Connects a client that doesn't know the player's record yet.</summary>
    Reply Connect(Call call, IntArrayRequest request)
    {
        if (Enter(call, request, out var session) is > 0 and var errorCode) return errorCode;
        LoggedIn?.Invoke(session!);
        session!.SendRecord(enterLobby: true);
        RecordSent?.Invoke(session);
        return Reply.Done;
    }

    /// <summary>Connects a client that has lost its connection but still has the player's record.</summary>
    Reply Reconnect(Call call, IntArrayRequest request)
    {
        if (Enter(call, request, out var session) is > 0 and var errorCode) return errorCode;
        if (session!.ResendMissed()) RecordSent?.Invoke(session);
        return Reply.Done;
    }

    /// <summary>Assigns a connection to the player whose cookie was sent over it. Returns 0 or an error code.</summary>
    int Enter(Call call, IntArrayRequest request, out Session? session)
    {
        session = null;
        if (request.ValArray is not [var playerId, var cookie]) return ErrCode.ERR_INVALID_DATA;
        var current = Find(playerId);
        var login = pendingSessions.GetValueOrDefault(playerId);
        session = login?.Cookie == cookie ? login : current;
        if (!CheckCookie(call.Link, session?.Cookie, cookie))
        {
            if (IsOnline(playerId)) SendLoginReplaced(call.Link);
            return ErrCode.PLAYER_COOKIE_ERROR;
        }
        if (!connectLimit.TryAcquire(playerId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;

        if (session != current)
        {
            if (current != null) EndSession(current, MsgType.PLAYER_LOGIN_REPLACE);
            pendingSessions.Remove(playerId);
            activeSessions[playerId] = session;
        }
        if (session.Link == call.Link) return 0;
        HandleDisconnect(call.Link);
        session.Link?.Close();
        session.Link = call.Link;
        return 0;
    }

    /// <summary>
    /// Tells a client that somebody else logged in as the same player while it was disconnected. The client must know this before its
    /// request is rejected, otherwise it would log in again and disconnect the other client.
    /// </summary>
    void SendLoginReplaced(Link link)
    {
        outbox.Push(link, MsgType.PLAYER_LOGIN_REPLACE, null);
        outbox.BeginRequest();
    }
}
