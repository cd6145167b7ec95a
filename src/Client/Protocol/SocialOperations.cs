using Common;

namespace Client;

public static class OperPlayerFollowAdd
{
    public static void DoOperation(int playerId, Action<BoolResponse?, int>? callback = null) =>
        FollowOperation.Change(
            nameof(OperPlayerFollowAdd), ReqType.PLAYER_ADD_FOLLOW, playerId, 1, ErrCode.PLAYER_INSERT_DUMPLICATE, callback);
}

public static class OperPlayerFollowRemove
{
    public static void DoOperation(int playerId, Action<BoolResponse?, int>? callback = null) =>
        FollowOperation.Change(
            nameof(OperPlayerFollowRemove), ReqType.PLAYER_REMOVE_FOLLOW, playerId, -1, ErrCode.PLAYER_NOT_EXIST, callback);
}

static class FollowOperation
{
    /// <param name="change">The change in the number of followed players: 1 or -1.</param>
    /// <param name="alreadyDoneCode">
    /// The error code if the change has already been made. Counts as success, because only the response to an earlier request was lost.
    /// </param>
    public static void Change(
        string name, int reqType, int playerId, int change, int alreadyDoneCode, Action<BoolResponse?, int>? callback) =>
        Operation.Do(name, reqType, new PlayerFollowRequest { PlayerId = playerId }, callback,
            reply => ApplyChange(playerId, change, reply!.Val), (reply, errCode) =>
            {
                if (errCode != alreadyDoneCode)
                {
                    ErrUtils.ShowError(errCode);
                    return;
                }
                FollowedPlayers.SetFollowed(playerId, change > 0);
                callback?.Invoke(reply, 0);
            });

    /// <param name="isMutual">Whether the other player also follows this one.</param>
    static void ApplyChange(int playerId, int change, bool isMutual)
    {
        FollowedPlayers.SetFollowed(playerId, change > 0);
        var player = MeManager.MainPlayer!;
        player.FollowersCount += change;
        if (isMutual) player.BothFollowCount += change;
    }
}

/// <summary>Requests a page of the players whom a player follows, of the player's followers, or of mutual followers.</summary>
public static class OperPlayerGetFriends
{
    public static void DoOperation(
        int playerId, int index, int count, FriendState friendState, Action<PlayerGetFriendsResponse?, int>? callback = null) =>
        Operation.Query(nameof(OperPlayerGetFriends), ReqType.PLAYER_GET_FRIENDS,
            new PlayerGetFriendsRequest { PlayerID = playerId, Index = index, PageCount = count, FriendState = friendState }, callback,
            log: $"{nameof(OperPlayerGetFriends)} index:{index} count:{count}");
}

public static class OperPlayerSearch
{
    public static void DoOperation(string searchKey, Action<PlayerInfoGetResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerSearch), ReqType.PLAYER_SEARCH, new StringRequest { Val = searchKey }, callback);
}

/// <summary>Requests whether the player follows another player.</summary>
public static class OperPlayerGetRelation
{
    public static void DoOperation(int playerId, Action<BoolResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerGetRelation), ReqType.PLAYER_GET_RELATION, new IntRequest { Val = playerId }, callback);
}

/// <summary>
/// Requests public information about some players, in the given order. Players whom the server doesn't know are left out.
/// </summary>
public static class OperPlayerGetInfo
{
    /// <param name="quiet">
    /// Whether to hide errors. Meant for requests that fill a list; after a click, the player must see the error.
    /// </param>
    public static void DoOperation(List<int> queryPlayerList, Action<List<PlayerBriefInfo>>? callback, bool quiet = false)
    {
        var request = new PlayerInfoGetRequest { IdList = queryPlayerList };
        var log = $"{nameof(OperPlayerGetInfo)} queryCount:{queryPlayerList.Count}";
        if (quiet) Operation.Query<PlayerInfoGetResponse>(nameof(OperPlayerGetInfo), ReqType.PLAYER_INFO_GET, request, Answer, log);
        else Operation.Do<PlayerInfoGetResponse>(nameof(OperPlayerGetInfo), ReqType.PLAYER_INFO_GET, request, Answer, log: log);

        void Answer(PlayerInfoGetResponse? reply, int errCode)
        {
            var knownIds = queryPlayerList.Where(reply!.InfoList.ContainsKey);
            callback?.Invoke([.. knownIds.Select(id => reply.InfoList[id])]);
        }
    }
}

/// <summary>Requests which players are online and which are in a match.</summary>
public static class OperPlayerGetStatus
{
    public static void DoOperation(List<int> queryPlayerList, Action<PlayerInfoGetStatusResponse?, int>? callback) =>
        GameNetUtils.PlayerRPC(ReqType.PLAYER_INFO_GET_STATUS, new PlayerInfoGetStatusRequest { IdList = queryPlayerList },
            (data, errCode) =>
            {
                if (errCode == 0) callback?.Invoke(data as PlayerInfoGetStatusResponse, 0);
            }, inBackground: true);
}

/// <summary>Requests the players of a leaderboard, the best first.</summary>
public static class OperPlayerTopGet
{
    public static void DoOperation(TopType topType, Action<IntArrayResponse?, int>? callback = null) =>
        Operation.Query(nameof(OperPlayerTopGet), ReqType.PLAYER_TOP_GET, new IntRequest { Val = (int)topType }, callback);
}

public static class OperPlayerGetGameRecord
{
    public static void DoOperation(List<int> gameClassId, Action<PlayerGetGameRecordResponse?, int>? callback = null) =>
        Operation.Query(nameof(OperPlayerGetGameRecord), ReqType.PLAYER_GET_GAME_RECORD,
            new PlayerGetGameRecordRequest { GameClassId = gameClassId }, callback);
}
