using Common;

namespace Client;

/// <summary>Asks for a match of a mode. 0 leaves the choice of toy or weapon to the server.</summary>
public static class OperStartGame
{
    public static void DoOperation(int gameClassId, int characterClassId, int weaponClassId, Action<ResponseData?, int>? callback = null) =>
        Operation.Send(nameof(OperStartGame), ReqType.PLAYER_START_GAME,
            new PlayerStartGameRequest { GameClassId = gameClassId, CharacterClassId = characterClassId, WeaponClassId = weaponClassId },
            callback, $"{nameof(OperStartGame)}, {gameClassId}");
}

/// <summary>Asks to go back into the match that still runs. The way there begins with a message of the server.</summary>
public static class OperResumeGame
{
    public static void DoOperation(Action<ResponseData?, int>? callback = null) =>
        Operation.Send(nameof(OperResumeGame), ReqType.PLAYER_RESUME_GAME, new PlayerRequestData(), callback);
}

public static class OperExitGame
{
    public static void DoOperation(Action<PlayerExitGameResponse?, int>? callback = null) =>
        Operation.Send(nameof(OperExitGame), ReqType.PLAYER_EXIT_GAME, new PlayerRequestData(), callback);
}

/// <summary>Watches a match. Only game masters may.</summary>
public static class OperPlayerObserveGame
{
    public static void DoOperation(int gameId, int playerId, Action? failedCallback = null) =>
        Operation.Do<ResponseData>(nameof(OperPlayerObserveGame), ReqType.PLAYER_OBSERVE_GAME,
            new PlayerObserveGameRequest { GameId = gameId, PlayerId = playerId }, null,
            failed: failedCallback.WithoutReply(), log: $"{nameof(OperPlayerObserveGame)}, {gameId}, {playerId}");
}

/// <summary>Tells the server that a client that only watches shows the match now.</summary>
public static class OperClientReady
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CLIENT_READY, new GameRequestData(), ErrorHandling.Callback, callback);
}

/// <summary>Stops watching a match.</summary>
public static class OperExitObserveGame
{
    public static void DoOperation(Action<PlayerExitGameResponse?, int>? callback = null) =>
        Operation.Send(nameof(OperExitObserveGame), ReqType.PLAYER_EXIT_OBSERVE_GAME, new PlayerRequestData(), callback);
}

/// <summary>A page of the running matches, for game masters.</summary>
public static class OperPlayerRequestGameList
{
    /// <param name="page">Counted from 0.</param>
    public static void DoOperation(int page, Action<LobbyGameListResponse?>? successCallback = null, Action<int>? failedCallback = null) =>
        Operation.Do<LobbyGameListResponse>(nameof(OperPlayerRequestGameList), ReqType.PLAYER_REQUEST_GAME_LIST,
            new PlayerGameListRequest { Page = page }, (reply, _) => successCallback?.Invoke(reply), failed: failedCallback.WithoutReply());
}

/// <summary>Ends a match, for game masters.</summary>
public static class OperGMPlayerForceDestroyGame
{
    public static void DoOperation(int gameId, Action? successCallback = null, Action? failedCallback = null) =>
        Operation.Do<ResponseData>(nameof(OperGMPlayerForceDestroyGame), ReqType.GM_FORCE_DESTROY_GAME,
            new GMPlayerForceDestroyGameRequest { GameId = gameId }, successCallback.WithoutReply(),
            failed: failedCallback.WithoutReply(), log: $"{nameof(OperGMPlayerForceDestroyGame)}, {gameId}");
}

/// <summary>The services that run matches, for game masters.</summary>
public static class OperGMPlayerQueryLobbyGaMaInfo
{
    public static void DoOperation(Action<LobbyGaMaInfoResponse?>? successCallback = null, Action<int>? failedCallback = null) =>
        Operation.Do<LobbyGaMaInfoResponse>(nameof(OperGMPlayerQueryLobbyGaMaInfo), ReqType.GM_QUERY_LOBBY_GAMA_INFO,
            new PlayerRequestData(), (reply, _) => successCallback?.Invoke(reply), failed: failedCallback.WithoutReply());
}
