using System.Numerics;
using Common;
using KeelNetClient;

namespace Server;

/// <summary>
/// All matches that run, and the ways into them and out. The lobby hands over who wants to play; whoever gets into a match is told with
/// <see cref="MsgType.LOBBY_GAME_START"/> where his game link leads and what cookie to show there.
/// </summary>
sealed class Matches
{
    const int PageLength = 20;

    /// <summary>Whoever comes into a match gets all that is in it. Clients on a bad line try again every other second.</summary>
    readonly RateLimit entries = new(20, seconds: 10);

    readonly DataStore store;
    readonly Sessions sessions;
    readonly Outbox outbox;
    readonly ServerOptions options;
    readonly RequestTable<Call> manager = new();
    readonly List<Match> matches = [];
    int lastId;

    public Matches(DataStore store, Sessions sessions, Outbox outbox, ServerOptions options)
    {
        (this.store, this.sessions, this.outbox, this.options) = (store, sessions, outbox, options);
        manager.Add<IntArrayRequest>(ReqType.GAMA_CONNECT, Connect);
        _ = new PlayRequests(Requests);
        _ = new ButtonRequests(Requests);
        _ = new CharacterSelectionRequests(Requests);
        _ = new SignalRequests(Requests);
        _ = new GuideRequests(Requests);
        _ = new HoldingRequests(Requests);
        _ = new BagRequests(Requests);
        sessions.RecordSent += RestoreMatch;
    }

    /// <summary>All that a player can ask of his match.</summary>
    public RequestTable<MatchPlayer> Requests { get; } = new();

    public IReadOnlyList<Match> Running => matches;

    /// <summary>
    /// Answers what comes over a game link: connecting to <see cref="ServiceHandles.GameManager"/> with the cookie, and then the requests to the
    /// address that the match has given.
    /// </summary>
    public Reply Answer(Call call, NetMessage message)
    {
        if (message.handle == ServiceHandles.GameManager) return manager.Handle(call, message.type, message.data);
        if (call.Link.Player is not { } player || player.Match.Handle != message.handle) return ErrCode.ERR_INVALID_HANDLE;
        if (message.data is GameRequestData asked) player.MeasureLatency(asked.Time);
        var reply = player.TryUseRequestToken() ? player.Match.Execute(() => Answer(player, message)) : ErrCode.REQUEST_ERROR;
        // Clients set their clock by every reply of a match.
        return reply.Data == null ? reply with { Data = new GameResponseData() } : reply;
    }

    Reply Answer(MatchPlayer player, NetMessage message)
    {
        // What was due before the request is told before the answer.
        outbox.BeginRequest();
        return Requests.Handle(player, message.type, message.data);
    }

    /// <summary>Finds a player a match of a mode: one that has a seat for him, or a new one.</summary>
    /// <returns>0, or the code that refuses him.</returns>
    public int Start(Session player, PlayerStartGameRequest request)
    {
        if (request.ForceNewGame) Exit(player);
        else if (OfferRunningMatch(player)) return ErrCode.PLAYER_IN_GAME;
        var match = matches.Find(match => match.Game.Info.ClassId == request.GameClassId && match.HasFreeSeat) ?? Create(request.GameClassId);
        if (match == null) return ErrCode.GAME_MANAGER_NOT_EXIST;
        match.ShouldWaitForOthers |= sessions.Active.Any(other => other != player && other.Link != null && Find(other.Id) == null);
        var seat = match.Seats.Reserve(player);
        seat.TrialWeaponClassId = request.WeaponClassId;
        Invite(seat);
        return 0;
    }

    /// <summary>Begins a match for a whole team. It has no seats for others but robots.</summary>
    public int Start(Session leader, Team team)
    {
        if (OfferRunningMatch(leader) || team.HumanMembers.Any(member => Find(member.PlayerId) != null)) return ErrCode.PLAYER_IN_GAME;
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

    /// <summary>Begins a match that a tool arranges for a player.</summary>
    public ScriptedMatch CreateScripted(int modeId, Session player, Action<Action> act)
    {
        var match = Create(modeId) ?? throw new ArgumentException($"The mode {modeId} can't be played.");
        return new ScriptedMatch(match, match.Seats.Reserve(player), act);
    }

    /// <summary>Sends a player again where his running match is, or to the result of one that he hasn't seen end.</summary>
    public int Resume(Session player)
    {
        var running = Find(player.Id) ?? SeatsOf(player.Id).LastOrDefault(HasMissedEnd);
        if (running == null) return ErrCode.GAME_NOT_EXISTS;
        // He may have logged in anew since then.
        running.Session = player;
        Invite(running);
        return 0;
    }

    /// <summary>Takes a player out of his match.</summary>
    /// <returns>What it costs him.</returns>
    public Dictionary<PlayerItemType, int> Exit(Session player)
    {
        StopWatching(player);
        foreach (var seat in SeatsOf(player.Id).Where(seat => seat.Result != null).ToList())
        {
            seat.KnowsResult = true;
            CorrectRecord(seat);
        }
        return Find(player.Id) is { Match: var match } running ? match.Execute(() => match.Seats.Leave(running)) : [];
    }

    /// <summary>Lets a game master watch a player, or anybody in a match.</summary>
    /// <returns>0, or the code that refuses him.</returns>
    public int Observe(Session master, PlayerObserveGameRequest request)
    {
        if (OfferRunningMatch(master)) return ErrCode.PLAYER_IN_GAME;
        var toWatch = Find(request.PlayerId) ?? AnybodyIn(request.GameId);
        if (toWatch is not { Character: not null, Match: var match }) return ErrCode.GAME_NOT_EXISTS;
        StopWatching(master);
        var watcher = new MatchPlayer(match, PlayerInfoFactory.Create<GamePlayerInfo>(master.Player), master) { Spectated = toWatch };
        match.Spectators.Add(watcher);
        Invite(watcher);
        return 0;
    }

    MatchPlayer? AnybodyIn(int gameId)
    {
        var match = matches.Find(match => match.Game.Id == gameId && !match.Game.End);
        return match?.Seats.Players.FirstOrDefault(player => player.Character != null);
    }

    void StopWatching(Session master)
    {
        foreach (var match in matches)
        foreach (var watcher in match.Spectators.Where(watcher => watcher.Session == master).ToList())
        {
            match.Spectators.Remove(watcher);
            watcher.Link?.CloseSoon();
            watcher.Link = null;
        }
    }

    /// <summary>Ends a match at once.</summary>
    public int End(int gameId)
    {
        if (matches.Find(match => match.Game.Id == gameId) is not { } match) return ErrCode.GAME_NOT_EXISTS;
        match.Close();
        return 0;
    }

    /// <summary>Ends the matches that a player is in, as if there had been none: nobody tells him how they ended, either.</summary>
    public void DiscardMatchesOf(int playerId)
    {
        foreach (var match in SeatsOf(playerId).Select(player => player.Match).Distinct().ToList())
        {
            match.Close();
            matches.Remove(match);
        }
    }

    /// <summary>Lets a player win his match at once.</summary>
    public void Win(int playerId)
    {
        if (Find(playerId) is { Match: var match } player) match.Execute(() => match.Complete(player.Info.Faction));
    }

    /// <summary>Puts a player's toy into the middle of its match, where the others are.</summary>
    public void Centre(int playerId)
    {
        if (Find(playerId) is not { Character: { } toy, Match: var match }) return;
        match.Execute(() => match.Movement.Teleport(toy, match.Movement.Ground.FindNearestWalkable(Vector3.Zero, match.Game.NavMask)));
    }

    /// <summary>Lets a robot play for somebody.</summary>
    public void HandOverToRobot(int playerId)
    {
        if (Find(playerId) is { Character: not null, Match: var match } player) match.Execute(() => match.Seats.HandOverToRobot(player));
    }

    /// <summary>The people in running matches, a page at a time.</summary>
    public LobbyGameListResponse List(int page)
    {
        var playing = matches.SelectMany(match => match.Seats.People).ToList();
        var pages = Math.Max(1, (playing.Count + PageLength - 1) / PageLength);
        // There may be fewer since he turned the last page.
        page = Math.Clamp(page, 0, pages - 1);
        return new LobbyGameListResponse
        {
            CurrentPage = page, TotalPage = pages,
            PlayerCount = playing.Count, GameStartPlayerCount = playing.Count(player => player.Match.Game.Started),
            GameCount = matches.Count, GameStartCount = matches.Count(match => match.Game.Started),
            PlayerList = [.. playing.Skip(page * PageLength).Take(PageLength).Select(InGame)],
        };
    }

    public bool IsPlaying(int playerId) => Find(playerId) != null;

    /// <summary>Whether one of a player's links lives. Whoever closes his window loses that to the lobby and that to his match.</summary>
    public bool IsConnected(int playerId) => sessions.IsOnline(playerId) || SeatsOf(playerId).Any(player => player.Link != null);

    /// <summary>Whether a player is in a match, and be it only to see how it has ended.</summary>
    public bool IsInMatch(int playerId) => SeatsOf(playerId).Any(player => !player.Match.Game.End || player.Link != null || player.IsInvited);

    /// <summary>Moves all matches by one step of the server.</summary>
    /// <param name="run">
    /// Does one thing and tells whether it is done and written, so that one that fails takes nothing from the others. What is play is told
    /// even if the rest fails.
    /// </param>
    public void Step(Func<Action, bool, bool> run)
    {
        foreach (var match in matches)
        {
            run(match.Step, true);
            if (match.PendingResults.Count == 0) continue;
            // What a match brings its people is told when it is written, however often that takes.
            if (!run(match.SendResults, false)) continue;
            // Who is in the lobby meanwhile doesn't hear his match.
            foreach (var (player, session, _) in match.PendingResults)
                if (player.Link == null) run(() => sessions.Refresh(session), false);
            match.PendingResults.Clear();
        }
        matches.RemoveAll(match => match.IsClosed);
    }

    public void Lose(Link link)
    {
        if (link.Player is not { Match: var match } player) return;
        // First, or he would be taken to be back in his room while he still sees his prizes.
        CorrectRecord(player);
        match.Execute(() => match.Seats.Lose(player));
    }

    /// <summary>
    /// Somebody who came back when it was over goes: his client has added the result to a record that may have held it already.
    /// </summary>
    void CorrectRecord(MatchPlayer player)
    {
        if (player is not { JoinedAfterEnd: true, Session: { } session }) return;
        player.JoinedAfterEnd = false;
        sessions.Refresh(session);
    }

    IEnumerable<MatchPlayer> SeatsOf(int playerId) =>
        matches.SelectMany(match => match.Seats.Players).Where(player => player.Session?.Id == playerId);

    /// <summary>The seat of a player in a match that isn't over.</summary>
    MatchPlayer? Find(int playerId) => SeatsOf(playerId).FirstOrDefault(player => !player.Match.Game.End);

    /// <summary>Whether somebody was away when his match ended, and hasn't seen it yet.</summary>
    static bool HasMissedEnd(MatchPlayer seat) => seat is { Result: not null, KnowsResult: false };

    Match? Create(int modeId)
    {
        if (GameManager.Instance.CreateGame(modeId) is not { } game || !ModeRules.IsSupported(game.Info.GameType)) return null;
        game.Id = ++lastId;
        var match = new Match(game, store, outbox) { Robots = { Behaviour = options.RobotBehaviour }, ShowsDebugTags = options.ShowsDebugTags };
        matches.Add(match);
        return match;
    }

    public static void Invite(MatchPlayer player)
    {
        player.IsInvited = true;
        var address = player.Session!.Link!.To;
        player.Session.Push(MsgType.LOBBY_GAME_START, new LobbyStartGameMsg
        {
            Ip = address.Address.ToString(), Port = address.Port, ManagerHandle = ServiceHandles.GameManager, Cookie = player.Cookie,
        });
    }

    /// <summary>Tells somebody who wants another match of the one that still runs for him, so that he can go back.</summary>
    /// <returns>Whether there is one.</returns>
    bool OfferRunningMatch(Session player)
    {
        if (Find(player.Id) is not { } running || !OfferRejoin(running)) return false;
        // He learns of it before he is refused.
        outbox.BeginRequest();
        return true;
    }

    /// <summary>
    /// Whoever logs in anew learns that he can go back into his match, or sees how it has ended. Who was sent there and
    /// never came is sent again.
    /// </summary>
    void RestoreMatch(Session session)
    {
        if (Find(session.Id) is not { } running) ShowEnd(session);
        else if (running.Session != session)
        {
            running.Session = session;
            OfferRejoin(running);
        }
        else if (!running.HasJoined) Invite(running);
    }

    void ShowEnd(Session session)
    {
        var missed = SeatsOf(session.Id).LastOrDefault(seat => seat.Link == null && HasMissedEnd(seat));
        if (missed == null || missed.Session == session) return;
        missed.Session = session;
        Invite(missed);
    }

    /// <summary>Tells a player of the match that still runs for him. One that can't be returned to ends.</summary>
    /// <returns>Whether he can return.</returns>
    bool OfferRejoin(MatchPlayer running)
    {
        if (!running.Match.Rules.CanReturn)
        {
            DiscardMatchesOf(running.Info.PlayerId);
            return false;
        }
        running.Session!.Push(MsgType.GAME_RE_ENTER, new LobbyReEnterMsg { ClassId = running.Match.Game.Info.ClassId });
        return true;
    }

    Reply Connect(Call call, IntArrayRequest request)
    {
        if (request.ValArray is not [var playerId, var cookie]) return ErrCode.ERR_INVALID_DATA;
        var watching = matches.SelectMany(match => match.Spectators).Where(watcher => watcher.Session!.Id == playerId);
        var player = SeatsOf(playerId).Concat(watching).FirstOrDefault(player => player.Cookie == cookie);
        if (!Sessions.CheckCookie(call.Link, player?.Cookie, cookie)) return ErrCode.GAME_COOKIE_ERROR;
        if (!entries.TryAcquire(playerId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (player is { HasJoined: true, Match: { Game.End: false, Rules.CanReturn: false } }) player = BeginAnew(player);
        player!.Match.Execute(() => Enter(player, call.Link));
        return Reply.Done;
    }

    static void Enter(MatchPlayer player, Link link)
    {
        if (player.Spectated == null)
        {
            player.Match.Seats.Enter(player, link);
            return;
        }
        player.Link = link;
        MatchSnapshot.Show(player.Match, player);
    }

    /// <summary>
    /// Gives somebody whose client begins again a match of the same mode in which nothing has happened yet. He keeps his cookie.
    /// </summary>
    MatchPlayer BeginAnew(MatchPlayer player)
    {
        DiscardMatchesOf(player.Info.PlayerId);
        var again = Create(player.Match.Game.Info.ClassId)!.Seats.Reserve(player.Session!);
        again.Cookie = player.Cookie;
        return again;
    }

    static LobbyInGamePlayerInfo InGame(MatchPlayer player)
    {
        var (match, game, seat) = (player.Match, player.Match.Game, player.Info);
        return new()
        {
            Handle = match.Handle, GameId = game.Id, GameClassId = game.Info.ClassId, IsPrivate = game.IsPrivate,
            PlayerCount = match.Seats.Players.Count,
            TimeElapsed = game.Started ? match.Scheduler.SecondsSince(game.StartTime) : 0,
            PlayerId = seat.PlayerId, Name = seat.Name, Level = seat.Level, Rank = seat.Rank, HideRank = seat.HideRank, Style = seat.Style,
        };
    }
}
