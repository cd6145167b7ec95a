using Common;

namespace Server;

/// <summary>
/// Limits how often each player can send the same request within ten seconds. The limits leave room for somebody who clicks fast. They are
/// lower for requests that take the server longer, so that one server can handle a thousand players who all click simultaneously.
/// </summary>
sealed class RequestLimits(RequestTable<Session> requests)
{
    const int PeriodSeconds = 10, DefaultLimit = 200;

    static readonly Dictionary<int, int> limitsByRequest = new()
    {
        // Create or search a large number of objects.
        [ReqType.PLAYER_START_GAME] = 10, [ReqType.PLAYER_TEAM_START_GAME] = 10, [ReqType.PLAYER_CHANGE_NAME] = 10,
        [ReqType.PLAYER_FEEDBACK] = 10, [ReqType.PLAYER_TOP_GET] = 10, [ReqType.PLAYER_SEARCH] = 10,
        [ReqType.PLAYER_GET_FRIENDS] = 20, [ReqType.PLAYER_TEAM_CREATE] = 20, [ReqType.PLAYER_TEAM_ADD_ROBOT] = 20,
        [ReqType.PICTURE_DELETE] = 20,
        // Return data about many players.
        [ReqType.PLAYER_INFO_GET] = 50, [ReqType.PLAYER_INFO_GET_STATUS] = 50, [ReqType.PLAYER_GET_GAME_RECORD] = 50,
        [ReqType.PLAYER_CHAT_SUBSCRIBE] = 50,
        // Change the record of a player or a team.
        [ReqType.PLAYER_CHANGE_GENDER] = 50, [ReqType.PLAYER_CHANGE_ICON] = 50, [ReqType.PLAYER_CHANGE_SPRAY] = 50,
        [ReqType.PLAYER_UPLOAD_IMAGE] = 50, [ReqType.PLAYER_EDIT_IMAGE] = 50, [ReqType.PLAYER_DELETE_IMAGE] = 50,
        [ReqType.PLAYER_OPEN_CHEST] = 50, [ReqType.PLAYER_COLLECTION_ACTIVE] = 50, [ReqType.PLAYER_COLLECTION_EQUIP] = 50,
        [ReqType.PLAYER_WEAR_WEAPON_KIT] = 50, [ReqType.PLAYER_TAKEOFF_WEAPON_KIT] = 50, [ReqType.PLAYER_SELL_KIT] = 50,
        [ReqType.PLAYER_ADD_FOLLOW] = 50, [ReqType.PLAYER_REMOVE_FOLLOW] = 50, [ReqType.PLAYER_TEAM_JOIN] = 50,
        [ReqType.PLAYER_TEAM_LEAVE] = 50, [ReqType.PLAYER_TEAM_SIT] = 50, [ReqType.PLAYER_TEAM_ASK_SIT] = 50,
        [ReqType.PLAYER_TEAM_INVITE] = 50, [ReqType.PLAYER_TEAM_KICK] = 50, [ReqType.PLAYER_TEAM_SWITCH] = 50,
        [ReqType.PLAYER_TEAM_TRANSFER] = 50,
    };

    readonly Dictionary<int, RateLimit<int>> limits = requests.RequestTypes.Select(kind => kind.Number).ToDictionary(
        number => number, number => new RateLimit<int>(limitsByRequest.GetValueOrDefault(number, DefaultLimit), PeriodSeconds));

    /// <summary>Counts a request.</summary>
    /// <returns>Whether the player may send it.</returns>
    public bool Allows(int playerId, int number) => !limits.TryGetValue(number, out var limit) || limit.TryAcquire(playerId);
}
