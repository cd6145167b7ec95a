using Common;

namespace Client;

/// <summary>Tells the server that a client that only watches shows the match now.</summary>
public static class OperClientReady
{
    public static void DoOperation(Action<GameResponseData?, int>? callback) =>
        GameOperation.Ask(ReqType.GAME_CLIENT_READY, new GameRequestData(), Refused.Tell, callback);
}
