using System.Numerics;
using Common;
using KeelNetClient;

namespace Server;

/// <summary>
/// Manages all running matches, and lets players enter and leave them. The lobby requests a match for a player. The player's client then
/// receives <see cref="MsgType.LOBBY_GAME_START"/> with the address of the game connection and the cookie to present there.
/// </summary>
sealed class Matches
{
    const int PageLength = 20;

    /// <summary>
    /// Limits how often a player can enter a match, because the whole match is sent each time. Clients on a bad connection retry every two
    /// seconds.
    /// </summary>
    readonly RateLimit<int> entryLimit = new(20, seconds: 10);

    readonly DataStore store;
    readonly Sessions sessions;
    readonly Outbox outbox;
    readonly ServerOptions options;
    readonly RequestTable<Call> managerRequests = new();
    readonly List<Match> matches = [];
    int lastId;

    public Matches(DataStore store, Sessions sessions, Outbox outbox, ServerOptions options)
    {
        (this.store, this.sessions, this.outbox, this.options) = (store, sessions, outbox, options);
        managerRequests.Add<IntArrayRequest>(ReqType.GAMA_CONNECT, Connect);
        _ = new PlayRequests(Requests);
        _ = new ButtonRequests(Requests);
        _ = new CharacterSelectionRequests(Requests);
        _ = new SignalRequests(Requests);
        _ = new GuideRequests(Requests);
        _ = new HoldingRequests(Requests);
        _ = new BagRequests(Requests);
        sessions.RecordSent += RestoreMatch;
    }

    /// <summary>Requests that players can send to their match.</summary>
    public RequestTable<MatchPlayer> Requests { get; } = new();

    public IReadOnlyList<Match> Running => matches;

    /// <summary>
    /// Answers messages from a game connection: first the request to connect to <see cref="ServiceHandles.GameManager"/> with the cookie,
    /// and then the requests to the handle of the match.
    /// </summary>
    public Reply Answer(Call call, NetMessage message)
    {
        if (message.handle == ServiceHandles.GameManager) return managerRequests.Handle(call, message.type, message.data);
        if (call.Link.Player is not { } player || player.Match.Handle != message.handle) return ErrCode.ERR_INVALID_HANDLE;
        if (message.data is GameRequestData request) player.MeasureLatency(request.Time);
        var reply = player.TryUseRequestToken() ? player.Match.Execute(() => Answer(player, message)) : ErrCode.REQUEST_ERROR;
        // Clients synchronise their clock with every reply of a match, so each reply needs data with a time.
        return reply.Data == null ? reply with { Data = new GameResponseData() } : reply;
    }

    Reply Answer(MatchPlayer player, NetMessage message)
    {
        // Events that were due before the request must be sent before the reply.
        outbox.BeginRequest();
        return Requests.Handle(player, message.type, message.data);
    }

    /// <summary>Puts a player into a match of the requested mode: one with a free seat, or a new one.</summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Start(Session session, PlayerStartGameRequest request)
    {
        if (request.ForceNewGame) Exit(session);
        else if (OfferRunningMatch(session)) return ErrCode.PLAYER_IN_GAME;
        var match = matches.Find(match => match.Game.Info.ClassId == request.GameClassId && match.HasFreeSeat)
            ?? Create(request.GameClassId);
        if (match == null) return ErrCode.GAME_MANAGER_NOT_EXIST;
        match.ShouldWaitForOthers |= sessions.Active.Any(other => other != session && other.Link != null && FindSeat(other.Id) == null);
        var seat = match.Seats.Reserve(session);
        seat.TrialWeaponClassId = request.WeaponClassId;
        Invite(seat);
        return 0;
    }

    /// <summary>Starts a match for a whole team. Nobody else but robots can join it.</summary>
    public int Start(Session leader, Team team)
    {
        if (OfferRunningMatch(leader) || team.HumanMembers.Any(member => FindSeat(member.PlayerId) != null)) return ErrCode.PLAYER_IN_GAME;
        if (Create(team.GameClassId) is not { } match) return ErrCode.GAME_MANAGER_NOT_EXIST;
        (match.IsTeamOnly, match.Game.IsPrivate) = (true, team.IsPrivate);
        foreach (var row in team.RowList.OfType<TeamRow>())
        foreach (var member in row.PlayerDict.Values.OfType<TeamPlayerInfo>())
        {
            if (member.IsRobot) match.Robots.AddRobot(row.Faction, member.PlayerId);
            else if (sessions.Find(member.PlayerId) is { Link: not null } session) Invite(match.Seats.Reserve(session, row.Faction));
        }
        return 0;
    }

    /// <summary>Creates a match with one human player, in which a tool controls what happens.</summary>
    public ScriptedMatch CreateScripted(int modeId, Session session, Action<Action> runAsServer)
    {
        var match = Create(modeId) ?? throw new ArgumentException($"The mode {modeId} doesn't exist or isn't supported.");
        return new ScriptedMatch(match, match.Seats.Reserve(session), runAsServer);
    }

    /// <summary>Sends a player back to their running match, or to the result of a match whose end they missed.</summary>
    public int Resume(Session session)
    {
        var seat = FindSeat(session.Id) ?? GetSeats(session.Id).LastOrDefault(HasMissedEnd);
        if (seat == null) return ErrCode.GAME_NOT_EXISTS;
        // The player may have logged in again, so use the new session.
        seat.Session = session;
        Invite(seat);
        return 0;
    }

    /// <summary>Removes a player from their match.</summary>
    /// <returns>The penalty for leaving.</returns>
    public Dictionary<PlayerItemType, int> Exit(Session session)
    {
        StopWatching(session);
        foreach (var seat in GetSeats(session.Id).Where(seat => seat.Result != null).ToList())
        {
            seat.HasReceivedResult = true;
            ResendRecord(seat);
        }
        return FindSeat(session.Id) is { Match: var match } activeSeat ? match.Execute(() => match.Seats.Leave(activeSeat)) : [];
    }

    /// <summary>
    /// Called when a player sees the lobby. If they have skipped the end of a match, they have seen its result by now, so it must not be
    /// shown again after the next login.
    /// </summary>
    public void ConfirmResults(Session session)
    {
        foreach (var seat in GetSeats(session.Id))
            if (seat.Session == session && seat is { HasLeftEnd: true, Link: null, IsInvited: false }) seat.HasReceivedResult = true;
    }

    /// <summary>Lets a game master watch a given player, or any player in a given match.</summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Observe(Session gameMaster, PlayerObserveGameRequest request)
    {
        if (OfferRunningMatch(gameMaster)) return ErrCode.PLAYER_IN_GAME;
        var target = FindSeat(request.PlayerId) ?? FindAnyPlayer(request.GameId);
        if (target is not { Character: not null, Match: var match }) return ErrCode.GAME_NOT_EXISTS;
        StopWatching(gameMaster);
        var spectator =
            new MatchPlayer(match, PlayerInfoFactory.Create<GamePlayerInfo>(gameMaster.Player), gameMaster) { SpectatedPlayer = target };
        match.Spectators.Add(spectator);
        Invite(spectator);
        return 0;
    }

    MatchPlayer? FindAnyPlayer(int gameId)
    {
        var match = matches.Find(match => match.Game.Id == gameId && !match.Game.End);
        return match?.Seats.Players.FirstOrDefault(player => player.Character != null);
    }

    void StopWatching(Session gameMaster)
    {
        foreach (var match in matches)
        foreach (var spectator in match.Spectators.Where(spectator => spectator.Session == gameMaster).ToList())
        {
            match.Spectators.Remove(spectator);
            spectator.Link?.CloseSoon();
            spectator.Link = null;
        }
    }

    public int End(int gameId)
    {
        if (matches.Find(match => match.Game.Id == gameId) is not { } match) return ErrCode.GAME_NOT_EXISTS;
        match.Close();
        return 0;
    }

    /// <summary>Closes and removes all matches of a player, without showing how they ended.</summary>
    public void DiscardMatches(int playerId)
    {
        foreach (var match in GetSeats(playerId).Select(player => player.Match).Distinct().ToList()) Discard(match);
    }

    void Discard(Match match)
    {
        match.Close();
        matches.Remove(match);
    }

    /// <summary>Ends a player's match immediately with a win for their side.</summary>
    public void Win(int playerId)
    {
        if (FindSeat(playerId) is { Match: var match } player) match.Execute(() => match.Complete(player.Info.Faction));
    }

    /// <summary>Teleports a player's toy to the middle of the map, where the others are.</summary>
    public void TeleportToCentre(int playerId)
    {
        if (FindSeat(playerId) is not { Character: { } toy, Match: var match }) return;
        match.Execute(() => match.Movement.Teleport(toy, match.Movement.Ground.FindNearestWalkable(Vector3.Zero, match.Game.NavMask)));
    }

    public void HandOverToRobot(int playerId)
    {
        if (FindSeat(playerId) is { Character: not null, Match: var match } player)
            match.Execute(() => match.Seats.HandOverToRobot(player));
    }

    /// <summary>Returns one page of the list of players in running matches.</summary>
    public LobbyGameListResponse ListPlayers(int page)
    {
        var players = matches.SelectMany(match => match.Seats.People).ToList();
        var pageCount = Math.Max(1, (players.Count + PageLength - 1) / PageLength);
        // There may be fewer pages than when the client last asked.
        page = Math.Clamp(page, 0, pageCount - 1);
        return new LobbyGameListResponse
        {
            CurrentPage = page, TotalPage = pageCount,
            PlayerCount = players.Count, GameStartPlayerCount = players.Count(player => player.Match.Game.Started),
            GameCount = matches.Count, GameStartCount = matches.Count(match => match.Game.Started),
            PlayerList = [.. players.Skip(page * PageLength).Take(PageLength).Select(CreateListEntry)],
        };
    }

    public bool IsPlaying(int playerId) => FindSeat(playerId) != null;

    /// <summary>Whether a player has the game open, and is therefore connected to the lobby or to a match.</summary>
    public bool IsConnected(int playerId) => sessions.IsOnline(playerId) || GetSeats(playerId).Any(player => player.Link != null);

    /// <summary>Whether a player is in a match, even if only to see how it ended.</summary>
    public bool IsInMatch(int playerId) =>
        GetSeats(playerId).Any(player => !player.Match.Game.End || player.Link != null || player.IsInvited);

    /// <summary>Advances all matches by one server step.</summary>
    /// <param name="run">
    /// Runs an action and returns whether it succeeded and was saved, so that a failure doesn't affect other actions. If the second
    /// argument is true, messages to the match are sent even if the action fails, because a match can't be rolled back.
    /// </param>
    public void Step(Func<Action, bool, bool> run)
    {
        foreach (var match in matches)
        {
            run(match.Step, true);
            if (match.PendingResults.Count == 0) continue;
            // Results are sent only once the rewards are saved. If that fails, the next step tries again.
            if (!run(match.SendResults, false)) continue;
            // Players who have returned to the lobby don't receive messages from the match, so send them their new record.
            foreach (var (player, session, _) in match.PendingResults)
                if (player.Link == null) run(() => sessions.Refresh(session), false);
            match.PendingResults.Clear();
        }
        // While the disk is full, keep a match that everybody has left, so that its rewards aren't lost.
        matches.RemoveAll(match => match is { IsClosed: true, PendingResults.Count: 0 });
    }

    public void HandleDisconnect(Link link)
    {
        if (link.Player is not { Match: var match } player) return;
        // Do this before the game connection is cleared. Otherwise players would count as back in their team while they are still looking
        // at their rewards.
        ResendRecord(player);
        match.Execute(() => match.Seats.HandleDisconnect(player));
    }

    /// <summary>
    /// Sends the record again to a player who joined after the end and now leaves. The client has added the rewards to its copy of the
    /// record, which may already have included them.
    /// </summary>
    void ResendRecord(MatchPlayer player)
    {
        if (player is not { JoinedAfterEnd: true, Session: { } session }) return;
        player.JoinedAfterEnd = false;
        sessions.Refresh(session);
    }

    IEnumerable<MatchPlayer> GetSeats(int playerId) =>
        matches.SelectMany(match => match.Seats.Players).Where(player => player.Session?.Id == playerId);

    /// <summary>Returns the seat of a player in a match that isn't over.</summary>
    MatchPlayer? FindSeat(int playerId) => GetSeats(playerId).FirstOrDefault(player => !player.Match.Game.End);

    /// <summary>Whether a player was away when their match ended and hasn't seen the result yet.</summary>
    static bool HasMissedEnd(MatchPlayer seat) => seat is { Result: not null, HasReceivedResult: false };

    Match? Create(int modeId)
    {
        if (GameManager.Instance.CreateGame(modeId) is not { } game || !ModeRules.IsSupported(game.Info.GameType)) return null;
        game.Id = ++lastId;
        var match = new Match(game, store, outbox)
        {
            Robots = { Behaviour = options.RobotBehaviour }, ShowsDebugTags = options.ShowsDebugTags
        };
        matches.Add(match);
        return match;
    }

    public static void Invite(MatchPlayer player)
    {
        player.IsInvited = true;
        var link = player.Session!.Link!;
        player.Session.Push(MsgType.LOBBY_GAME_START, new LobbyStartGameMsg
        {
            Ip = link.ServerIp, Port = link.To.Port, ManagerHandle = ServiceHandles.GameManager, Cookie = player.Cookie,
        });
    }

    /// <summary>Tells a player who requests another match that they can return to their running match.</summary>
    /// <returns>Whether there is such a match.</returns>
    bool OfferRunningMatch(Session session)
    {
        if (FindSeat(session.Id) is not { } seat || !OfferRejoin(seat)) return false;
        // Send the offer before the error code of the request.
        outbox.BeginRequest();
        return true;
    }

    /// <summary>
    /// After a new login, tells a player that they can return to their running match, or shows how it ended. A player who was invited but
    /// never joined is invited again.
    /// </summary>
    void RestoreMatch(Session session)
    {
        if (FindSeat(session.Id) is not { } seat) ShowMissedResult(session);
        else if (seat.Session != session)
        {
            // A restarted client doesn't know an earlier invitation, and its player may not want to return.
            (seat.Session, seat.IsInvited) = (session, false);
            OfferRejoin(seat);
        }
        else if (!seat.HasJoined) Invite(seat);
    }

    void ShowMissedResult(Session session)
    {
        var missed = GetSeats(session.Id).LastOrDefault(seat => seat.Link == null && HasMissedEnd(seat));
        if (missed == null || missed.Session == session) return;
        missed.Session = session;
        Invite(missed);
    }

    /// <summary>Tells a player that they can return to a running match. A match that can't be rejoined is closed instead.</summary>
    /// <returns>Whether the player can return.</returns>
    bool OfferRejoin(MatchPlayer seat)
    {
        if (!seat.Match.Rules.CanReturn)
        {
            Discard(seat.Match);
            return false;
        }
        seat.Session!.Push(MsgType.GAME_RE_ENTER, new LobbyReEnterMsg { ClassId = seat.Match.Game.Info.ClassId });
        return true;
    }

    Reply Connect(Call call, IntArrayRequest request)
    {
        if (request.ValArray is not [var playerId, var cookie]) return ErrCode.ERR_INVALID_DATA;
        var spectators = matches.SelectMany(match => match.Spectators).Where(spectator => spectator.Session!.Id == playerId);
        var player = GetSeats(playerId).Concat(spectators).FirstOrDefault(player => player.Cookie == cookie);
        if (!Sessions.CheckCookie(call.Link, player?.Cookie, cookie)) return ErrCode.GAME_COOKIE_ERROR;
        if (!entryLimit.TryAcquire(playerId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (player is { HasJoined: true, Match: { Game.End: false, Rules.CanReturn: false } }) player = ReplaceMatch(player);
        player!.Match.Execute(() => Enter(player, call.Link));
        return Reply.Done;
    }

    static void Enter(MatchPlayer player, Link link)
    {
        if (player.SpectatedPlayer == null)
        {
            player.Match.Seats.Enter(player, link);
            return;
        }
        player.Link = link;
        MatchSnapshot.Send(player.Match, player);
    }

    /// <summary>
    /// Creates a new match of the same mode for a player who reconnects in a mode that can't be continued. The cookie stays the same.
    /// </summary>
    MatchPlayer ReplaceMatch(MatchPlayer player)
    {
        Discard(player.Match);
        var newSeat = Create(player.Match.Game.Info.ClassId)!.Seats.Reserve(player.Session!);
        newSeat.Cookie = player.Cookie;
        return newSeat;
    }

    static LobbyInGamePlayerInfo CreateListEntry(MatchPlayer player)
    {
        var (match, game, info) = (player.Match, player.Match.Game, player.Info);
        return new()
        {
            Handle = match.Handle, GameId = game.Id, GameClassId = game.Info.ClassId, IsPrivate = game.IsPrivate,
            PlayerCount = match.Seats.Players.Count,
            TimeElapsed = game.Started ? match.Scheduler.SecondsSince(game.StartTime) : 0,
            PlayerId = info.PlayerId, Name = info.Name, Level = info.Level, Rank = info.Rank, HideRank = info.HideRank, Style = info.Style,
        };
    }
}
