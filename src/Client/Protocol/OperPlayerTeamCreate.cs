using Common;

namespace Client;

/// <summary>Makes a team. The server tells of it in a message of its own.</summary>
public static class OperPlayerTeamCreate
{
    /// <param name="faction">The side to sit on; -1 for any.</param>
    public static void DoOperation(
        int gameClassId, bool isPrivate, int faction,
        Action<ResponseData?, int>? callback, Action<ResponseData?, int>? errorCallback = null) =>
        Operation.Do(nameof(OperPlayerTeamCreate), ReqType.PLAYER_TEAM_CREATE,
            new PlayerTeamCreateRequest { GameClassId = gameClassId, IsPrivate = isPrivate, Faction = faction }, callback,
            failed: errorCallback);
}
