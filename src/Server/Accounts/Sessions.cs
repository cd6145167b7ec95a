using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using Common;

namespace Server;

/// <summary>Who has logged in, and the way onto a player's link with the cookie that the login gave.</summary>
sealed class Sessions
{
    /// <summary>Addresses of players begin above those of services.</summary>
    const int FirstHandle = 1000;

    /// <summary>So long a login is good for a link.</summary>
    const int LoginTimeoutSeconds = 60;

    /// <summary>Whoever comes gets his whole record. Clients on a bad line try again every other second.</summary>
    readonly RateLimit entries = new(20, seconds: 10);

    readonly DataStore store;
    readonly Outbox outbox;
    readonly Dictionary<int, Session> active = [];

    // Logged in and not yet come with the cookie: whoever is here under the same name stays until then.
    readonly Dictionary<int, Session> pending = [];
    int lastHandle = FirstHandle;

    public Sessions(DataStore store, Outbox outbox)
    {
        (this.store, this.outbox) = (store, outbox);
        Requests.Add<IntArrayRequest>(ReqType.PM_CONNECT, Connect);
        Requests.Add<IntArrayRequest>(ReqType.PM_RECONNECT, Reconnect);
    }

    /// <summary>Raised when a player has logged in, before he gets his record.</summary>
    public event Action<Session>? LoggedIn;

    /// <summary>
    /// Raised when a player has got his record, because he has logged in or may have missed something while his link was down.
    /// </summary>
    public event Action<Session>? RecordSent;

    public RequestTable<Call> Requests { get; } = new();

    public IReadOnlyCollection<Session> Active => active.Values;

    /// <summary>A player who is here, or was until a moment ago.</summary>
    public Session? Find(int playerId) => active.GetValueOrDefault(playerId);

    public bool IsOnline(int playerId) => Find(playerId)?.Link != null;

    /// <summary>Somebody has logged in.</summary>
    public Session CreatePending(int playerId)
    {
        lastHandle++;
        var session = new Session(playerId, NewCookie(), lastHandle, store, outbox) { LastWritten = Find(playerId)?.LastWritten ?? [] };
        pending[playerId] = session;
        return session;
    }

    /// <summary>A number that can't be guessed.</summary>
    public static int NewCookie() => RandomNumberGenerator.GetInt32(1, int.MaxValue);

    /// <summary>Whether somebody who names a player has his cookie. Who has it wrong again and again is cut off.</summary>
    /// <param name="right">None for an unknown player.</param>
    public static bool CheckCookie(Link link, [NotNullWhen(true)] int? right, int cookie)
    {
        if (right == cookie) return true;
        link.CountFailedAttempt();
        return false;
    }

    public void Lose(Link link)
    {
        if (link.Session is { } session) session.Link = null;
    }

    /// <summary>Forgets who has been away for too long.</summary>
    public void Step()
    {
        foreach (var (id, session) in pending)
            if (session.Absence.TotalSeconds > LoginTimeoutSeconds)
                pending.Remove(id);
        foreach (var (id, session) in active)
            if (session.Absence.TotalSeconds > Const.PLAYER_OFFLINE_DISCONNECT_TIME)
                active.Remove(id);
    }

    /// <summary>Ends a player's stay and tells him why.</summary>
    public void Dismiss(Session session, int msgType)
    {
        session.Push(msgType);
        active.Remove(session.Id);
        if (session.Link is { } link) link.CloseSoon();
        session.Link = null;
    }

    /// <summary>A player's record has changed without his client. Whoever is away gets it when he comes back.</summary>
    public void Refresh(Session session)
    {
        session.SendRecord(enterLobby: false);
        if (session.Link != null) RecordSent?.Invoke(session);
    }

    /// <summary>Somebody comes without knowing his record.</summary>
    Reply Connect(Call call, IntArrayRequest request)
    {
        if (Enter(call, request, out var session) is > 0 and var refusal) return refusal;
        LoggedIn?.Invoke(session!);
        session!.SendRecord(enterLobby: true);
        RecordSent?.Invoke(session);
        return Reply.Done;
    }

    /// <summary>Somebody has lost his link and nothing else.</summary>
    Reply Reconnect(Call call, IntArrayRequest request)
    {
        if (Enter(call, request, out var session) is > 0 and var refusal) return refusal;
        if (session!.CatchUp()) RecordSent?.Invoke(session);
        return Reply.Done;
    }

    /// <summary>Gives a link to the player whose cookie is shown on it.</summary>
    int Enter(Call call, IntArrayRequest request, out Session? session)
    {
        session = null;
        if (request.ValArray is not [var playerId, var cookie]) return ErrCode.ERR_INVALID_DATA;
        var before = Find(playerId);
        var login = pending.GetValueOrDefault(playerId);
        session = login?.Cookie == cookie ? login : before;
        if (!CheckCookie(call.Link, session?.Cookie, cookie))
        {
            if (IsOnline(playerId)) SendLoginReplaced(call.Link);
            return ErrCode.PLAYER_COOKIE_ERROR;
        }
        if (!entries.TryAcquire(playerId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;

        if (session != before)
        {
            if (before != null) Dismiss(before, MsgType.PLAYER_LOGIN_REPLACE);
            pending.Remove(playerId);
            active[playerId] = session;
        }
        if (session.Link == call.Link) return 0;
        Lose(call.Link);
        session.Link?.Close();
        session.Link = call.Link;
        return 0;
    }

    /// <summary>
    /// Whoever was away when somebody logged in by his name hasn't heard of it. He learns it before he is refused, or his client would log
    /// in anew and drive the other one out.
    /// </summary>
    void SendLoginReplaced(Link link)
    {
        outbox.Push(link, MsgType.PLAYER_LOGIN_REPLACE, null);
        outbox.BeginRequest();
    }
}
