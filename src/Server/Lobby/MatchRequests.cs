using Common;

namespace Server;

/// <summary>The ways from the lobby into a match and back, and what game masters do with running matches.</summary>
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
            (_, request) => matches.List(request.Page), rights.RequireGameMaster);
        requests.Add<GMPlayerForceDestroyGameRequest>(ReqType.GM_FORCE_DESTROY_GAME,
            (_, request) => matches.End(request.GameId), rights.RequireGameMaster);
        requests.Add(ReqType.GM_QUERY_LOBBY_GAMA_INFO, ListNodes, rights.RequireGameMaster);
    }

    /// <summary>A mode that a player may play.</summary>
    /// <returns>0, or the code that refuses him.</returns>
    public static int FindMode(Session player, int gameClassId, out GameInfo mode)
    {
        var found = GameManager.Instance.GetGameInfo(gameClassId);
        mode = found ?? new GameInfo();
        if (found == null) return ErrCode.GAME_NOT_EXISTS;
        return FunctionLimitManager.Instance.IsGameLimit(player.Player, gameClassId) ? ErrCode.PLAYER_FUNCTION_LIMIT : 0;
    }

    Reply Start(Session me, PlayerStartGameRequest request)
    {
        if (FindMode(me, request.GameClassId, out var mode) is > 0 and var refusal) return refusal;
        // Lessons and practice lend everybody the same toy, whatever he plays otherwise.
        if (mode.NormalGame && request.CharacterClassId > 0) me.EditPlayer().SelectCharacter(request.CharacterClassId);
        return LeaveTeamOnSuccess(me, matches.Start(me, request));
    }

    Reply Observe(Session me, PlayerObserveGameRequest request) => LeaveTeamOnSuccess(me, matches.Observe(me, request));

    /// <summary>Whoever goes into a match by himself has left his team.</summary>
    int LeaveTeamOnSuccess(Session me, int refusal)
    {
        if (refusal == 0) teams.Leave(me.Id);
        return refusal;
    }

    /// <summary>All matches run in this one process.</summary>
    Reply ListNodes(Session me)
    {
        var address = me.Link!.To;
        var here = new LobbyGameManagerInfo
        {
            Ip = address.Address.ToString(), Port = address.Port, Handle = ServiceHandles.GameManager, Count = matches.Running.Count,
        };
        return new LobbyGaMaInfoResponse { InfoList = [here] };
    }

    /// <summary>
    /// Whoever goes back into a match leaves the team that he has found meanwhile. For those who only see how it has ended
    /// their seat is kept.
    /// </summary>
    Reply Resume(Session me)
    {
        if (matches.Resume(me) is > 0 and var refusal) return refusal;
        if (teams.FindCurrentTeam(me.Id) is not { } team) return Reply.Done;
        if (matches.IsPlaying(me.Id)) teams.Leave(me.Id);
        else teams.Play(team, me.Id);
        return Reply.Done;
    }

    Reply Exit(Session me)
    {
        var punishment = matches.Exit(me);
        teams.ComeBack(me);
        return new PlayerExitGameResponse { PunishDict = punishment };
    }
}
