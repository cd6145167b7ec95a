using Common;

namespace Server;

/// <summary>What a player can ask of his match. Everything concerns his own character.</summary>
sealed class PlayRequests
{
    /// <summary>Twenty metres a second.</summary>
    const int MaxDebugSpeed = 20 * Formula.FLOAT_SCALE;

    public PlayRequests(RequestTable<MatchPlayer> requests)
    {
        requests.Add(ReqType.GAME_CLIENT_READY, _ => Reply.Done);
        requests.Add<MoveRequest>(ReqType.GAME_MOVE, (me, move) => me.Match.Movement.Move(me, move), RequirePlaying);
        requests.Add<StopRequest>(ReqType.GAME_STOP, Stop, RequirePlaying);
        requests.Add<TurnRequest>(ReqType.GAME_TURN, Turn, RequirePlaying);
        requests.Add(ReqType.GAME_STOP_TURN, StopTurn, RequirePlaying);
        requests.Add(ReqType.GAME_PLANE_DROP, Jump, RequirePlaying);
        requests.AddToyRequest<BuyItemRequest>(ReqType.GAME_BUY_ITEM,
            (match, toy, goods) => match.Mechanics.Stores.Buy(toy, goods.StoreId, goods.GoodsId));
        requests.Add<DebugSpeedRequest>(ReqType.GAME_DEBUG_ADD_SPEED, SetSpeed, RequirePlayingGameMaster);
        requests.Add<DebugGameScoreRequest>(ReqType.GAME_DEBUG_CHANGE_SCORE, SetScores, RequirePlayingGameMaster);
    }

    /// <summary>The right to play: refused before the match has begun, after its end, and without a toy.</summary>
    public static int RequirePlaying(MatchPlayer me) => me switch
    {
        { Match.Game.End: true } => ErrCode.GAME_END,
        { Match.Game.Started: false } or { Character: null } => ErrCode.PLAYER_GAME_INACTIVE,
        _ => 0,
    };

    /// <summary>The right to change a match in order to try something out.</summary>
    static int RequirePlayingGameMaster(MatchPlayer me) => me.Session!.Player.IsGM ? RequirePlaying(me) : ErrCode.GM_PLAYER_IS_NOT_GM;

    static Reply Stop(MatchPlayer me, StopRequest request)
    {
        me.Match.Movement.Stop(me, request);
        return Reply.Done;
    }

    static Reply Turn(MatchPlayer me, TurnRequest request)
    {
        var dir = Base.Space.Normal(request.Dir with { Y = 0 });
        if (dir == default) return ErrCode.ERR_INVALID_DATA;
        return me.Match.Movement.Turn(me.Character!, dir, me) is { } turn ? new ActionResponse { Action = turn } : ErrCode.ACTION_DISCARD;
    }

    static Reply Jump(MatchPlayer me) => me.Match.Rules is RugRules island ? island.Jump(me.Character!) : ErrCode.CHARACTER_NOT_IN_PLANE;

    /// <summary>Within what the movement of a match is made for.</summary>
    static Reply SetSpeed(MatchPlayer me, DebugSpeedRequest request)
    {
        if (request.Speed < 0 || request.Speed > MaxDebugSpeed) return ErrCode.ERR_INVALID_DATA;
        me.Character!.SetSpeed(request.Speed);
        return Reply.Done;
    }

    static Reply SetScores(MatchPlayer me, DebugGameScoreRequest request)
    {
        var (rules, game, toy) = (me.Match.Rules, me.Match.Game, me.Character!);
        var score = game.PlayerKillRecorder.GetGameData(toy)?.Score ?? 0;
        rules.AddScore(toy, request.MeScore - score);
        foreach (var side in game.Info.Factions)
            rules.SetScore(side, side == toy.Faction ? request.OurScore : request.EnemyScore);
        me.Info.Rank = request.Rank;
        return Reply.Done;
    }

    static Reply StopTurn(MatchPlayer me)
    {
        me.Match.Actions.StopAll(me.Character!, MyActionType.Turn, except: me);
        return Reply.Done;
    }
}

/// <summary>What most requests of a match have in common.</summary>
static class RequestTableExtensions
{
    /// <summary>Adds a request that only somebody who plays may send, and that concerns his toy.</summary>
    public static void AddToyRequest<T>(this RequestTable<MatchPlayer> requests, int number, Func<Match, CharacterEntity, T, int> handle)
        where T : RequestData =>
        requests.Add<T>(number, (me, request) => handle(me.Match, me.Character!, request), PlayRequests.RequirePlaying);
}
