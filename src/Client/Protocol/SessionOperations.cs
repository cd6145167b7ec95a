using Common;

namespace Client;

/// <summary>Asks the player server for a sign of life. Whoever asks measures the time.</summary>
public static class OperPing
{
    public static void DoOperation(Action<PlayerPingResponse?, int> callback) =>
        GameNetUtils.PlayerRPC(ReqType.PLAYER_PING, new PlayerPingRequest(),
            (data, errCode) => callback(data as PlayerPingResponse, errCode), aside: true);
}

/// <summary>Stops watching a match.</summary>
public static class OperExitObserveGame
{
    public static void DoOperation(Action<PlayerExitGameResponse?, int>? callback) =>
        Operation.Ask(nameof(OperExitObserveGame), ReqType.PLAYER_EXIT_OBSERVE_GAME, new PlayerRequestData(), callback);
}
