using Common;

namespace Server;

/// <summary>Requests to enter and leave matches, and requests of game masters about running matches.</summary>
sealed class MatchRequests
{
    readonly Teams teams;
    readonly Matches matches;

    public MatchRequests(RequestTable<Session> requests, Permissions rights, Teams teams, Matches matches)
    {
        (this.teams, this.matches) = (teams, matches);
        requests.Add<PlayerStartGameRequest>(ReqType.PLAYER_START_GAME, Start);
        requests.Add(ReqType.PLAYER_RESUME_GAME, Resume);
        requests.Add(ReqType.PLAYER_EXIT_GAME, Exit);
        requests.Add(ReqType.PLAYER_EXIT_OBSERVE_GAME, Exit);
        requests.Add<PlayerObserveGameRequest>(ReqType.PLAYER_OBSERVE_GAME, Observe, rights.RequireGameMaster);
        requests.Add<PlayerGameListRequest>(ReqType.PLAYER_REQUEST_GAME_LIST,
            (_, request) => matches.ListPlayers(request.Page), rights.RequireGameMaster);
        requests.Add<GMPlayerForceDestroyGameRequest>(ReqType.GM_FORCE_DESTROY_GAME,
            (_, request) => matches.End(request.GameId), rights.RequireGameMaster);
        requests.Add(ReqType.GM_QUERY_LOBBY_GAMA_INFO, ListNodes, rights.RequireGameMaster);
    }

    /// <summary>Finds a mode and checks whether a player may play it.</summary>
    /// <returns>0 or an error code.</returns>
    public static int FindMode(Session player, int gameClassId, out GameInfo mode)
    {
        var found = GameManager.Instance.GetGameInfo(gameClassId);
        mode = found ?? new GameInfo();
        if (found == null) return ErrCode.GAME_NOT_EXISTS;
        return FunctionLimitManager.Instance.IsGameLimit(player.Player, gameClassId) ? ErrCode.PLAYER_FUNCTION_LIMIT : 0;
    }

    Reply Start(Session me, PlayerStartGameRequest request)
    {
        if (FindMode(me, request.GameClassId, out var mode) is > 0 and var errorCode) return errorCode;
        // The tutorial and practice matches give everybody the same toy, so they don't change the player's choice.
        if (mode.NormalGame && request.CharacterClassId > 0) me.EditPlayer().SelectCharacter(request.CharacterClassId);
        return LeaveTeamOnSuccess(me, matches.Start(me, request));
    }

    Reply Observe(Session me, PlayerObserveGameRequest request) => LeaveTeamOnSuccess(me, matches.Observe(me, request));

    /// <summary>Removes a player from their team if they have entered a match on their own.</summary>
    int LeaveTeamOnSuccess(Session me, int errorCode)
    {
        if (errorCode == 0) teams.Leave(me.Id);
        return errorCode;
    }

    /// <summary>Lists the processes that run matches, which is only this one.</summary>
    Reply ListNodes(Session me)
    {
        var address = me.Link!.To;
        var node = new LobbyGameManagerInfo
        {
            Ip = address.Address.ToString(), Port = address.Port, Handle = ServiceHandles.GameManager, Count = matches.Running.Count,
        };
        return new LobbyGaMaInfoResponse { InfoList = [node] };
    }

    /// <summary>
    /// Lets a player return to a match. If they can still play, they leave the team that they have joined in the meantime. If they only see
    /// the result, they stay in the team.
    /// </summary>
    Reply Resume(Session me)
    {
        if (matches.Resume(me) is > 0 and var errorCode) return errorCode;
        if (teams.FindCurrentTeam(me.Id) is not { } team) return Reply.Done;
        if (matches.IsPlaying(me.Id)) teams.Leave(me.Id);
        else teams.EnterMatch(team, me.Id);
        return Reply.Done;
    }

    Reply Exit(Session me)
    {
        var punishment = matches.Exit(me);
        teams.ReturnFromMatch(me);
        return new PlayerExitGameResponse { PunishDict = punishment };
    }
}
