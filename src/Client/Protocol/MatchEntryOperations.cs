using Common;

namespace Client;

/// <summary>Requests a match in a mode.</summary>
public static class OperStartGame
{
    /// <param name="characterClassId">The toy to select for this and later matches, or 0 to keep the selected one.</param>
    /// <param name="weaponClassId">The weapon that the player tries out in practice, or 0 for none.</param>
    public static void DoOperation(int gameClassId, int characterClassId, int weaponClassId, Action<ResponseData?, int>? callback = null) =>
        Operation.Send(nameof(OperStartGame), ReqType.PLAYER_START_GAME,
            new PlayerStartGameRequest { GameClassId = gameClassId, CharacterClassId = characterClassId, WeaponClassId = weaponClassId },
            callback, $"{nameof(OperStartGame)}, {gameClassId}");
}

/// <summary>Requests to return to a match that is still running. The server then sends a message that starts the entry.</summary>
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

/// <summary>Spectates a match. Only for game masters.</summary>
public static class OperPlayerObserveGame
{
    public static void DoOperation(int gameId, int playerId, Action? failedCallback = null) =>
        Operation.Do<ResponseData>(nameof(OperPlayerObserveGame), ReqType.PLAYER_OBSERVE_GAME,
            new PlayerObserveGameRequest { GameId = gameId, PlayerId = playerId }, null,
            onError: failedCallback.WithoutReply(), log: $"{nameof(OperPlayerObserveGame)}, {gameId}, {playerId}");
}

/// <summary>Notifies the server that a client without its own character is showing the match.</summary>
public static class OperClientReady
{
    public static void DoOperation(Action<GameResponseData?, int>? callback = null) =>
        GameOperation.Send(ReqType.GAME_CLIENT_READY, new GameRequestData(), ErrorHandling.Callback, callback);
}

public static class OperExitObserveGame
{
    public static void DoOperation(Action<PlayerExitGameResponse?, int>? callback = null) =>
        Operation.Send(nameof(OperExitObserveGame), ReqType.PLAYER_EXIT_OBSERVE_GAME, new PlayerRequestData(), callback);
}

/// <summary>Requests a page of the running matches. Only for game masters.</summary>
public static class OperPlayerRequestGameList
{
    /// <param name="page">The zero-based number of the page.</param>
    public static void DoOperation(int page, Action<LobbyGameListResponse?>? successCallback = null, Action<int>? failedCallback = null) =>
        Operation.Do<LobbyGameListResponse>(nameof(OperPlayerRequestGameList), ReqType.PLAYER_REQUEST_GAME_LIST,
            new PlayerGameListRequest { Page = page }, (reply, _) => successCallback?.Invoke(reply),
            onError: failedCallback.WithoutReply());
}

/// <summary>Ends a match. Only for game masters.</summary>
public static class OperGMPlayerForceDestroyGame
{
    public static void DoOperation(int gameId, Action? successCallback = null, Action? failedCallback = null) =>
        Operation.Do<ResponseData>(nameof(OperGMPlayerForceDestroyGame), ReqType.GM_FORCE_DESTROY_GAME,
            new GMPlayerForceDestroyGameRequest { GameId = gameId }, successCallback.WithoutReply(),
            onError: failedCallback.WithoutReply(), log: $"{nameof(OperGMPlayerForceDestroyGame)}, {gameId}");
}

/// <summary>Requests the services that run matches. Only for game masters.</summary>
public static class OperGMPlayerQueryLobbyGaMaInfo
{
    public static void DoOperation(Action<LobbyGaMaInfoResponse?>? successCallback = null, Action<int>? failedCallback = null) =>
        Operation.Do<LobbyGaMaInfoResponse>(nameof(OperGMPlayerQueryLobbyGaMaInfo), ReqType.GM_QUERY_LOBBY_GAMA_INFO,
            new PlayerRequestData(), (reply, _) => successCallback?.Invoke(reply), onError: failedCallback.WithoutReply());
}
