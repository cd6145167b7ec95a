using Common;

namespace Server;

/// <summary>
/// Requests to form a team. Clients don't apply these requests themselves, but wait for the messages that all members get.
/// </summary>
sealed class TeamRequests
{
    readonly Teams teams;
    readonly Sessions sessions;
    readonly DataStore store;
    readonly Matches matches;

    /// <summary>How many seconds a robot takes to accept an invitation.</summary>
    const int RobotAcceptSeconds = 2;

    /// <summary>Robots that were invited to a team, and when.</summary>
    readonly List<(int RobotId, int TeamId, long Time)> invitedRobots = [];

    readonly TeamAccess access;
    readonly RequestCooldown invitationCooldown = new(seconds: 15);

    /// <summary>Clients wait for two seconds, but the network may delay the first request more than the second.</summary>
    readonly RequestCooldown seatRequestCooldown = new(seconds: 1);

    public TeamRequests(
        RequestTable<Session> requests, Permissions rights, Teams teams, Sessions sessions, DataStore store, Matches matches)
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

    /// <summary>Lets invited robots join their teams if there is still a free seat.</summary>
    public void Step()
    {
        access.Step();
        invitationCooldown.Step();
        seatRequestCooldown.Step();
        var dueInvitations = invitedRobots.FindAll(
            invitation => Host.Current.Time.GetElapsedTime(invitation.Time).TotalSeconds >= RobotAcceptSeconds);
        foreach (var invitation in dueInvitations)
        {
            invitedRobots.Remove(invitation);
            if (teams.Find(invitation.TeamId) is { } team && team.FindPlayerInfo(invitation.RobotId) == null)
                Add(team, PlayerInfoFactory.Create<TeamPlayerInfo>(store.Accounts.Find(invitation.RobotId)!.Player), -1);
        }
    }

    Reply Create(Session me, PlayerTeamCreateRequest request)
    {
        // The client wouldn't ask if it knew that the player is in a team, so show it that team.
        if (teams.FindCurrentTeam(me.Id) is { } current)
        {
            teams.Show(current, me);
            return Reply.Done;
        }
        if (FunctionLimitManager.Instance.IsTeamLimit(me.Player)) return ErrCode.PLAYER_TEAM_FUNCTION_LIMIT;
        if (MatchRequests.FindMode(me, request.GameClassId, out var mode) is > 0 and var errorCode) return errorCode;

        // Give up the seat that the player may still have in the team with which they started their current match.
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
        if (teams.FindCurrentTeam(me.Id) is { } current && current.Id == request.TeamId)
            return new TeamResponse { Team = teams.GetVisibleTeam(current) };
        if (FunctionLimitManager.Instance.IsTeamLimit(me.Player)) return ErrCode.PLAYER_TEAM_FUNCTION_LIMIT;
        if (access.CheckJoin(request.TeamId, me.Id) is > 0 and var joinError) return joinError;
        // A player can join friends in a mode that they haven't unlocked yet. Only the leader chooses the mode.
        var team = teams.Find(request.TeamId)!;
        if (teams.FindHomeTeam(me.Id) == team) teams.ReturnFromMatch(me);
        else
        {
            if (team.IsFull()) return ErrCode.TEAM_FULL;
            teams.Leave(me.Id, joinsOtherTeam: true);
            // EditPlayer marks the record as changed. So if the client loses its connection before the reply arrives, it gets the team when
            // it reconnects.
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
        var team = teams.EditCurrentTeam(me.Id);
        if (FindOccupant(team, request) is { } occupant && teams.IsPlaying(occupant.PlayerId)) return ErrCode.PLAYER_IN_GAME;
        if (team.GetRow(request.Faction) is not { } row || request.Index >= row.PlayerCount) return ErrCode.TEAM_SIT_FAILED;
        if (!team.Sit(me.Id, request.Faction, request.Index)) return ErrCode.TEAM_SIT_FAILED;
        teams.Broadcast(team, MsgType.TEAM_SIT, new TeamPlayerSitMsg
        {
            PlayerId = me.Id, Faction = request.Faction, Index = request.Index
        });
        return Reply.Done;
    }

    /// <summary>
    /// Asks for a seat that is taken. Robots give up their seat immediately. People can agree by sending a request to swap.
    /// </summary>
    Reply AskSeat(Session me, PlayerTeamSitRequest request)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        if (FindOccupant(team, request) is not { } occupant || teams.IsPlaying(occupant.PlayerId)) return ErrCode.TEAM_POS_EMPTY;
        if (occupant.PlayerId == me.Id) return ErrCode.TEAM_SIT_FAILED;
        if (occupant.IsRobot) return Exchange(me.Id, occupant.PlayerId);
        if (!seatRequestCooldown.TryStart(me.Id, occupant.PlayerId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        sessions.Find(occupant.PlayerId)?.Push(MsgType.TEAM_ASK_SIT, new TeamPlayerAskSitMsg { PlayerId = me.Id });
        return Reply.Done;
    }

    static TeamPlayerInfo? FindOccupant(Team team, PlayerTeamSitRequest seat) =>
        team.GetRow(seat.Faction)?.PlayerDict.GetValueOrDefault(seat.Index);

    Reply Switch(Session me, PlayerTeamSwitchRequest request)
    {
        var wasAsked = seatRequestCooldown.End(request.TargetPlayerId, me.Id);
        if (!wasAsked || teams.IsPlaying(request.TargetPlayerId)) return ErrCode.TEAM_SIT_FAILED;
        return Exchange(me.Id, request.TargetPlayerId);
    }

    Reply Exchange(int playerId, int targetPlayerId)
    {
        var team = teams.EditCurrentTeam(playerId);
        if (!team.Switch(playerId, targetPlayerId)) return ErrCode.TEAM_MEMBER_NOT_EXISTS;
        teams.Broadcast(team, MsgType.TEAM_SWITCH, new TeamPlayerSwitchMsg { PlayerId = playerId, TargetPlayerId = targetPlayerId });
        return Reply.Done;
    }

    Reply Invite(Session me, PlayerTeamInviteRequest request)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        var guestId = request.TargetPlayerId;
        if (store.Accounts.Find(guestId)?.Player is not { } guestPlayer) return ErrCode.AAA_PLAYER_NOT_ONLINE;
        // Clients add the guest to their recent players before they know whether the guest can come, so do the same here.
        me.EditPlayer().AddRecentlyPlayer(guestId);
        if (CheckInvite(team, guestPlayer) is > 0 and var errorCode) return errorCode;
        if (team.IsFull()) return ErrCode.TEAM_FULL;
        if (!invitationCooldown.TryStart(me.Id, guestId)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        access.Invite(team.Id, guestId);
        if (guestPlayer.IsRobot)
        {
            invitedRobots.Add((guestId, team.Id, Host.Current.Time.GetTimestamp()));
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

    /// <summary>Checks whether a player can be invited to a team.</summary>
    /// <returns>0 or an error code.</returns>
    int CheckInvite(Team team, Player guest)
    {
        if (guest.IsRobot) return team.FindPlayerInfo(guest.Id) != null ? ErrCode.TEAM_TARGET_ALREADY_IN_TEAM : 0;
        if (!sessions.IsOnline(guest.Id)) return ErrCode.AAA_PLAYER_NOT_ONLINE;
        // Two friends who have each opened a room can still invite each other.
        if (teams.FindCurrentTeam(guest.Id)?.HumanMembers.Count() > 1) return ErrCode.TEAM_TARGET_ALREADY_IN_TEAM;
        // The player is in this team's match and will return without an invitation.
        return teams.FindHomeTeam(guest.Id) == team ? ErrCode.PLAYER_IN_GAME : 0;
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
        var available = store.Accounts.All.Select(account => account.Player)
            .Where(player => player.IsRobot && team.FindPlayerInfo(player.Id) == null).ToArray();
        if (available.Length == 0) return ErrCode.AAA_PLAYER_BUSY;
        var robot = Host.Current.Random.GetItems(
            RobotAccounts.ExceptSimilarNames(team.HumanMembers.Select(member => member.Name), available), 1)[0];
        return Add(team, PlayerInfoFactory.Create<TeamPlayerInfo>(robot), request.Faction);
    }

    /// <summary>
    /// Changes the team's mode, or whether it is private. Members keep their sides as far as there are seats, and robots make room for
    /// people. After a mode in which each member played alone, friends are on the same side again.
    /// </summary>
    Reply Transfer(Session me, PlayerTeamTransferRequest request)
    {
        var team = teams.FindCurrentTeam(me.Id)!;
        // A leader who has taken over the team may not have unlocked its current mode.
        var errorCode = MatchRequests.FindMode(me, request.GameClassId, out var mode);
        if (errorCode > 0 && request.GameClassId != team.GameClassId) return errorCode;
        if (team.HumanMembers.Count() > mode.MaxPlayerCount) return ErrCode.TEAM_FULL;

        team = teams.EditCurrentTeam(me.Id);
        team.IsPrivate = request.IsPrivate;
        if (team.GameClassId != mode.ClassId)
        {
            var seats = from row in team.RowList.OfType<TeamRow>()
                        from member in row.PlayerDict.Values.OfType<TeamPlayerInfo>()
                        orderby member.IsRobot
                        select (Side: row.PlayerCount > 1 ? row.Faction : -1, member);
            var before = seats.ToList();
            (team.GameClassId, team.RowList) = (mode.ClassId, Teams.CreateRows(mode));
            foreach (var (oldSide, member) in before)
            {
                var side = member.PlayerId == me.Id && request.Faction >= 0 ? request.Faction : oldSide;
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
        // Wait for members who are still in the last match, even if they are only looking at the result, unless they have closed the game.
        if (people.Exists(id => teams.IsPlaying(id) && matches.IsConnected(id))) return ErrCode.PLAYER_IN_GAME;
        if (matches.Start(me, teams.GetVisibleTeam(team)) is > 0 and var errorCode) return errorCode;
        teams.EnterMatch(team, [.. people.Where(matches.IsPlaying)]);
        return Reply.Done;
    }

    /// <summary>Adds a member to a team and tells the others.</summary>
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
        else if (me.Link != null) teams.EnterLobby(me);
    }
}
