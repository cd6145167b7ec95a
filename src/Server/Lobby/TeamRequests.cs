using Common;

namespace Server;

/// <summary>Forming a team. The requests change nothing at the client: he learns from the messages, as all members do.</summary>
sealed class TeamRequests
{
    readonly Teams teams;
    readonly Sessions sessions;
    readonly DataStore store;
    readonly Matches matches;

    /// <summary>So many seconds a robot thinks about an invitation.</summary>
    const int ThinkingTime = 2;

    /// <summary>The robots who have been invited, into which team and when.</summary>
    readonly List<(int RobotId, int TeamId, long Time)> invited = [];

    /// <summary>Who has asked for whose seat.</summary>
    readonly HashSet<(int Asking, int Asked)> asked = [];

    readonly TeamAccess access;
    readonly RequestCooldown invitationCooldown = new(), seatRequestCooldown = new();

    public TeamRequests(RequestTable<Session> requests, Permissions rights, Teams teams, Sessions sessions, DataStore store, Matches matches)
    {
        (this.teams, this.sessions, this.store, this.matches) = (teams, sessions, store, matches);
        access = new TeamAccess(teams);
        requests.Add<PlayerTeamCreateRequest>(ReqType.PLAYER_TEAM_CREATE, Create);
        requests.Add<PlayerTeamJoinRequest>(ReqType.PLAYER_TEAM_JOIN, Join);
        requests.Add(ReqType.PLAYER_TEAM_LEAVE, Leave, rights.RequireMember);
        requests.Add<PlayerTeamSitRequest>(ReqType.PLAYER_TEAM_SIT, Sit, rights.RequireMember);
        requests.Add<PlayerTeamSitRequest>(ReqType.PLAYER_TEAM_ASK_SIT, AskSeat, rights.RequireMember);
        requests.Add<PlayerTeamInviteRequest>(ReqType.PLAYER_TEAM_INVITE, Invite, rights.RequireMember);
        requests.Add(ReqType.PLAYER_TEAM_START_GAME, StartGame, rights.RequireLeader);
        requests.Add<PlayerTeamKickRequest>(ReqType.PLAYER_TEAM_KICK, Kick, rights.RequireLeader);
        requests.Add<PlayerTeamSwitchRequest>(ReqType.PLAYER_TEAM_SWITCH, Switch, rights.RequireMember);
        requests.Add<PlayerTeamAddRobotRequest>(ReqType.PLAYER_TEAM_ADD_ROBOT, AddRobot, rights.RequireLeader);
        requests.Add<PlayerTeamTransferRequest>(ReqType.PLAYER_TEAM_TRANSFER, Transfer, rights.RequireLeader);
        sessions.RecordSent += ShowTeam;
    }

    /// <summary>Robots come where they have been invited, if there is still a seat.</summary>
    public void Step()
    {
        access.Step();
        invitationCooldown.Step();
        seatRequestCooldown.Step();
        var decided = invited.FindAll(invitation => Host.Current.Time.GetElapsedTime(invitation.Time).TotalSeconds >= ThinkingTime);
        foreach (var invitation in decided)
        {
            invited.Remove(invitation);
            if (teams.Find(invitation.TeamId) is { } team && team.FindPlayerInfo(invitation.RobotId) == null)
                Add(team, PlayerInfoFactory.Create<TeamPlayerInfo>(store.Accounts.Find(invitation.RobotId)!.Player), -1);
        }
    }

    Reply Create(Session me, PlayerTeamCreateRequest request)
    {
        // His client wouldn't ask if it knew of the room that he is in.
        if (teams.FindCurrentTeam(me.Id) is { } present)
        {
            teams.Show(present, me);
            return Reply.Done;
        }
        if (FunctionLimitManager.Instance.IsTeamLimit(me.Player)) return ErrCode.PLAYER_TEAM_FUNCTION_LIMIT;
        if (MatchRequests.FindMode(me, request.GameClassId, out var mode) is > 0 and var refusal) return refusal;

        // There may be a seat for him where he began the match that he is still in.
        teams.Leave(me.Id);
        var team = teams.Create(mode, request.IsPrivate);
        team.AddMember(PlayerInfoFactory.Create<TeamPlayerInfo>(me.Player), request.Faction, out var faction, out _);
        if (faction < 0)
        {
            teams.End(team);
            return ErrCode.TEAM_POS_EMPTY;
        }
        ShowTeam(me);
        return Reply.Done;
    }

    Reply Join(Session me, PlayerTeamJoinRequest request)
    {
        if (teams.FindCurrentTeam(me.Id) is { } present && present.Id == request.TeamId) return new TeamResponse { Team = teams.GetVisibleTeam(present) };
        if (FunctionLimitManager.Instance.IsTeamLimit(me.Player)) return ErrCode.PLAYER_TEAM_FUNCTION_LIMIT;
        if (access.CheckJoin(request.TeamId, me.Id) is > 0 and var closed) return closed;
        var team = teams.Find(request.TeamId)!;
        if (MatchRequests.FindMode(me, team.GameClassId, out _) is > 0 and var refusal) return refusal;
        if (teams.FindHomeTeam(me.Id) == team) teams.ComeBack(me);
        else
        {
            if (team.IsFull()) return ErrCode.TEAM_FULL;
            teams.Leave(me.Id, isElsewhere: true);
            // Whoever loses his link before the answer has come is shown the room when he is back.
            Add(team, PlayerInfoFactory.Create<TeamPlayerInfo>(me.EditPlayer()), -1);
        }
        return new TeamResponse { Team = teams.GetVisibleTeam(team) };
    }

    Reply Leave(Session me)
    {
        teams.Leave(me.Id);
        return Reply.Done;
    }

    Reply Sit(Session me, PlayerTeamSitRequest request)
    {
        var team = teams.EditTeamOf(me.Id);
        if (FindOccupant(team, request) is { } taken && teams.IsPlaying(taken.PlayerId)) return ErrCode.PLAYER_IN_GAME;
        if (team.GetRow(request.Faction) is not { } row || request.Index >= row.PlayerCount) return ErrCode.TEAM_SIT_FAILED;
        if (!team.Sit(me.Id, request.Faction, request.Index)) return ErrCode.TEAM_SIT_FAILED;
        teams.Broadcast(team, MsgType.TEAM_SIT, new TeamPlayerSitMsg { PlayerId = me.Id, Faction = request.Faction, Index = request.Index });
        return Reply.Done;
    }

    /// <summary>Robots give up their seats at once; people are asked and answer by exchanging seats.</summary>
    Reply AskSeat(Session me, PlayerTeamSitRequest request)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        if (FindOccupant(team, request) is not { } sitting || teams.IsPlaying(sitting.PlayerId)) return ErrCode.TEAM_POS_EMPTY;
        if (sitting.PlayerId == me.Id) return ErrCode.TEAM_SIT_FAILED;
        if (sitting.IsRobot) return Exchange(me.Id, sitting.PlayerId);
        if (!seatRequestCooldown.Begin(me.Id, sitting.PlayerId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        asked.Add((me.Id, sitting.PlayerId));
        sessions.Find(sitting.PlayerId)?.Push(MsgType.TEAM_ASK_SIT, new TeamPlayerAskSitMsg { PlayerId = me.Id });
        return Reply.Done;
    }

    static TeamPlayerInfo? FindOccupant(Team team, PlayerTeamSitRequest seat) => team.GetRow(seat.Faction)?.PlayerDict.GetValueOrDefault(seat.Index);

    Reply Switch(Session me, PlayerTeamSwitchRequest request)
    {
        var wasAsked = asked.Remove((request.TargetPlayerId, me.Id));
        if (!wasAsked || teams.IsPlaying(request.TargetPlayerId)) return ErrCode.TEAM_SIT_FAILED;
        return Exchange(me.Id, request.TargetPlayerId);
    }

    Reply Exchange(int playerId, int targetPlayerId)
    {
        var team = teams.EditTeamOf(playerId);
        if (!team.Switch(playerId, targetPlayerId)) return ErrCode.TEAM_MEMBER_NOT_EXISTS;
        teams.Broadcast(team, MsgType.TEAM_SWITCH, new TeamPlayerSwitchMsg { PlayerId = playerId, TargetPlayerId = targetPlayerId });
        return Reply.Done;
    }

    Reply Invite(Session me, PlayerTeamInviteRequest request)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        var guestId = request.TargetPlayerId;
        if (store.Accounts.Find(guestId)?.Player is not { } guestPlayer) return ErrCode.AAA_PLAYER_NOT_ONLINE;
        // Clients keep him before they know whether he can come.
        me.EditPlayer().AddRecentlyPlayer(guestId);
        if (CheckInvite(team, guestPlayer) is > 0 and var refusal) return refusal;
        if (team.IsFull()) return ErrCode.TEAM_FULL;
        if (!invitationCooldown.Begin(me.Id, guestId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        access.Invite(team.Id, guestId);
        if (guestPlayer.IsRobot)
        {
            invited.Add((guestId, team.Id, Host.Current.Time.GetTimestamp()));
            return Reply.Done;
        }
        var guest = sessions.Find(guestId)!;
        guest.EditPlayer().AddRecentlyPlayer(me.Id);
        guest.Push(MsgType.PLAYER_BE_INVITE_GAME, new PlayerInviteJoinTeamMsg
        {
            TeamId = team.Id, PlayerInfo = team.FindPlayerInfo(me.Id),
            GameName = GameManager.Instance.GetGameInfo(team.GameClassId)?.Name ?? "",
        });
        return Reply.Done;
    }

    /// <summary>What keeps somebody from coming into a team.</summary>
    /// <returns>0 for nothing.</returns>
    int CheckInvite(Team team, Player guest)
    {
        if (guest.IsRobot) return team.FindPlayerInfo(guest.Id) != null ? ErrCode.TEAM_TARGET_ALREADY_IN_TEAM : 0;
        if (!sessions.IsOnline(guest.Id)) return ErrCode.AAA_PLAYER_NOT_ONLINE;
        if (teams.FindCurrentTeam(guest.Id) != null) return ErrCode.TEAM_TARGET_ALREADY_IN_TEAM;
        // He comes by himself.
        if (teams.FindHomeTeam(guest.Id) == team) return ErrCode.PLAYER_IN_GAME;
        return FunctionLimitManager.Instance.IsGameLimit(guest, team.GameClassId) ? ErrCode.PLAYER_FUNCTION_LIMIT : 0;
    }

    Reply Kick(Session me, PlayerTeamKickRequest request)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        var id = request.TargetPlayerId;
        if (id == me.Id || team.FindPlayerInfo(id) == null || teams.IsPlaying(id)) return ErrCode.TEAM_MEMBER_NOT_EXISTS;
        access.Ban(team.Id, id);
        teams.Remove(team, id, MsgType.TEAM_MEMBER_KICK, new TeamKickMsg { PlayerId = id });
        return Reply.Done;
    }

    Reply AddRobot(Session me, PlayerTeamAddRobotRequest request)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        var free = store.Accounts.All.Select(account => account.Player)
            .Where(player => player.IsRobot && team.FindPlayerInfo(player.Id) == null).ToArray();
        if (free.Length == 0) return ErrCode.AAA_PLAYER_BUSY;
        var robot = Host.Current.Random.GetItems(RobotAccounts.ExceptSimilarNames(team.HumanMembers.Select(member => member.Name), free), 1)[0];
        return Add(team, PlayerInfoFactory.Create<TeamPlayerInfo>(robot), request.Faction);
    }

    /// <summary>
    /// Moves the team to another mode, or opens or closes it. Members keep their sides where there are seats, and robots make room for
    /// people.
    /// </summary>
    Reply Transfer(Session me, PlayerTeamTransferRequest request)
    {
        if (MatchRequests.FindMode(me, request.GameClassId, out var mode) is > 0 and var refusal) return refusal;
        var team = teams.FindCurrentTeam(me.Id)!;
        if (team.HumanMembers.Count() > mode.MaxPlayerCount) return ErrCode.TEAM_FULL;
        // Nobody is taken along into a mode that he hasn't opened.
        var accounts = team.HumanMembers.Select(member => store.Accounts.Find(member.PlayerId)).OfType<Account>();
        if (accounts.Any(account => FunctionLimitManager.Instance.IsGameLimit(account.Player, mode.ClassId)))
            return ErrCode.PLAYER_FUNCTION_LIMIT;

        team = teams.EditTeamOf(me.Id);
        team.IsPrivate = request.IsPrivate;
        if (team.GameClassId != mode.ClassId)
        {
            var seats = from row in team.RowList.OfType<TeamRow>()
                        from member in row.PlayerDict.Values.OfType<TeamPlayerInfo>()
                        orderby member.IsRobot
                        select (row.Faction, member);
            var before = seats.ToList();
            (team.GameClassId, team.RowList) = (mode.ClassId, Teams.Rows(mode));
            foreach (var (faction, member) in before)
            {
                var side = member.PlayerId == me.Id && request.Faction >= 0 ? request.Faction : faction;
                team.AddMember(member, side, out var seated, out _);
                if (seated < 0) team.AddMember(member, -1, out _, out _);
            }
        }
        teams.Broadcast(team, MsgType.TEAM_TRANSFER, new TeamTransferMsg { Team = teams.GetVisibleTeam(team) });
        return Reply.Done;
    }

    Reply StartGame(Session me)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        var people = team.HumanMembers.Select(member => member.PlayerId).ToList();
        // Nobody is left behind, and be it that he only sees how the last match has ended, unless he has closed his window.
        if (people.Exists(id => teams.IsPlaying(id) && matches.IsConnected(id))) return ErrCode.PLAYER_IN_GAME;
        if (matches.Start(me, teams.GetVisibleTeam(team)) is > 0 and var refusal) return refusal;
        teams.Play(team, [.. people.Where(matches.IsPlaying)]);
        return Reply.Done;
    }

    /// <summary>Seats somebody and tells the others.</summary>
    int Add(Team team, TeamPlayerInfo member, int side)
    {
        if (team.IsFull()) return ErrCode.TEAM_FULL;
        team = store.Teams.Edit(team.Id);
        team.AddMember(member, side, out var faction, out var index);
        if (faction < 0) return ErrCode.TEAM_ROW_FULL;
        invitationCooldown.Reset(member.PlayerId);
        teams.ChooseLeader(team);
        if (!member.IsRobot)
            foreach (var other in team.HumanMembers.Where(other => other != member))
            {
                store.Accounts.Edit(other.PlayerId).Player.AddRecentlyPlayer(member.PlayerId);
                store.Accounts.Edit(member.PlayerId).Player.AddRecentlyPlayer(other.PlayerId);
            }
        teams.OpenChat(team, member.PlayerId);
        var message = new TeamPlayerJoinMsg { PlayerInfo = member, Faction = faction, Index = index };
        teams.Broadcast(team, MsgType.TEAM_MEMBER_ADD, message, except: member.PlayerId);
        return 0;
    }

    void ShowTeam(Session me)
    {
        if (teams.FindCurrentTeam(me.Id) is { } team) teams.Show(team, me);
        else if (me.Link != null && !matches.IsInMatch(me.Id)) teams.ComeBack(me);
    }
}
