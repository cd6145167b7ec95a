using Common;

namespace Server;

/// <summary>Requests of a player during the match. Except for those of game masters, they concern the player's own character.</summary>
sealed class PlayRequests
{
    /// <summary>Twenty cells per second.</summary>
    const int MaxDebugSpeed = 20 * Formula.FLOAT_SCALE;

    public PlayRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add(ReqType.GAME_CLIENT_READY, _ => Reply.Done);
        requests.Add<MoveRequest>(ReqType.GAME_MOVE, (player, move) => player.Match.Movement.Move(player, move), RequirePlaying);
        requests.Add<StopRequest>(ReqType.GAME_STOP, Stop, RequirePlaying);
        requests.Add<TurnRequest>(ReqType.GAME_TURN, Turn, RequirePlaying);
        requests.Add(ReqType.GAME_STOP_TURN, StopTurn, RequirePlaying);
        requests.Add(ReqType.GAME_PLANE_DROP, Jump, RequirePlaying);
        requests.AddToyRequest<BuyItemRequest>(ReqType.GAME_BUY_ITEM,
            (match, toy, request) => match.Mechanics.Stores.Buy(toy, request.StoreId, request.GoodsId));
        requests.Add<DebugSpeedRequest>(ReqType.GAME_DEBUG_ADD_SPEED, SetSpeed, RequirePlayingGameMaster);
        requests.Add<DebugGameScoreRequest>(ReqType.GAME_DEBUG_CHANGE_SCORE, SetScores, RequirePlayingGameMaster);
    }

    /// <summary>
    /// Returns 0 if a player can act in the match. Returns an error code before the start, after the end, and for players without a toy.
    /// </summary>
    public static int RequirePlaying(MatchPlayer player) => player switch
    {
        { Match.Game.End: true } => ErrCode.GAME_END,
        { Match.Game.Started: false } or { Character: null } => ErrCode.PLAYER_GAME_INACTIVE,
        _ => 0,
    };

    /// <summary>Like <see cref="RequirePlaying"/>, for requests with which game masters change a running match.</summary>
    static int RequirePlayingGameMaster(MatchPlayer player) =>
        player.Session!.Player.IsGM ? RequirePlaying(player) : ErrCode.GM_PLAYER_IS_NOT_GM;

    static Reply Stop(MatchPlayer player, StopRequest request)
    {
        player.Match.Movement.Stop(player, request);
        return Reply.Done;
    }

    static Reply Turn(MatchPlayer player, TurnRequest request)
    {
        var dir = Base.Space.NormalizeOrZero(request.Dir with { Y = 0 });
        if (dir == default) return ErrCode.ERR_INVALID_DATA;
        return player.Match.Movement.Turn(player.Character!, dir, player) is { } turn
            ? new ActionResponse { Action = turn }
            : ErrCode.ACTION_DISCARD;
    }

    static Reply Jump(MatchPlayer player) =>
        player.Match.Rules is RugRules island ? island.Jump(player.Character!) : ErrCode.CHARACTER_NOT_IN_PLANE;

    /// <summary>Sets a toy's speed within the limits that the movement code can handle.</summary>
    static Reply SetSpeed(MatchPlayer player, DebugSpeedRequest request)
    {
        if (request.Speed < 0 || request.Speed > MaxDebugSpeed) return ErrCode.ERR_INVALID_DATA;
        player.Character!.SetSpeed(request.Speed);
        return Reply.Done;
    }

    static Reply SetScores(MatchPlayer player, DebugGameScoreRequest request)
    {
        var (rules, game, toy) = (player.Match.Rules, player.Match.Game, player.Character!);
        var score = game.PlayerKillRecorder.GetGameData(toy)?.Score ?? 0;
        rules.AddScore(toy, request.MeScore - score);
        foreach (var side in game.Info.Factions)
            rules.SetScore(side, side == toy.Faction ? request.OurScore : request.EnemyScore);
        player.Info.Rank = request.Rank;
        return Reply.Done;
    }

    static Reply StopTurn(MatchPlayer player)
    {
        player.Match.Actions.StopAll(player.Character!, MyActionType.Turn, except: player);
        return Reply.Done;
    }
}

static class RequestTableExtensions
{
    /// <summary>Adds a request that concerns a player's toy. It is rejected unless the player can act in the match.</summary>
    public static void AddToyRequest<T>(this RequestTable<MatchPlayer> requests, int number, Func<Match, CharacterEntity, T, int> handle)
        where T : RequestData =>
        requests.Add<T>(number, (player, request) => handle(player.Match, player.Character!, request), PlayRequests.RequirePlaying);
}
