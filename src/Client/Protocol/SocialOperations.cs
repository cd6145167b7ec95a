using Common;

namespace Client;

public static class OperPlayerFollowAdd
{
    public static void DoOperation(int playerId, Action<BoolResponse?, int>? callback = null) =>
        FollowOperation.Change(nameof(OperPlayerFollowAdd), ReqType.PLAYER_ADD_FOLLOW, playerId, 1, ErrCode.PLAYER_INSERT_DUMPLICATE, callback);
}

public static class OperPlayerFollowRemove
{
    public static void DoOperation(int playerId, Action<BoolResponse?, int>? callback = null) =>
        FollowOperation.Change(nameof(OperPlayerFollowRemove), ReqType.PLAYER_REMOVE_FOLLOW, playerId, -1, ErrCode.PLAYER_NOT_EXIST, callback);
}

static class FollowOperation
{
    /// <param name="change">By how much the player follows more people.</param>
    /// <param name="isSoAlready">Refuses it because nothing is left to do: an earlier answer was lost with its link.</param>
    public static void Change(
        string name, int reqType, int playerId, int change, int isSoAlready, Action<BoolResponse?, int>? callback) =>
        Operation.Do(name, reqType, new PlayerFollowRequest { PlayerId = playerId }, callback,
            reply => Count(playerId, change, reply!.Val), (reply, errCode) =>
            {
                if (errCode != isSoAlready)
                {
                    ErrUtils.ShowError(errCode);
                    return;
                }
                FollowedPlayers.SetFollowed(playerId, change > 0);
                callback?.Invoke(reply, 0);
            });

    /// <param name="isMutual">Whether the other follows the player too.</param>
    static void Count(int playerId, int change, bool isMutual)
    {
        FollowedPlayers.SetFollowed(playerId, change > 0);
        var player = MeManager.MainPlayer!;
        player.FollowersCount += change;
        if (isMutual) player.BothFollowCount += change;
    }
}

/// <summary>A page of those whom a player follows, who follow him, or both.</summary>
public static class OperPlayerGetFriends
{
    public static void DoOperation(
        int playerId, int index, int count, FriendState friendState, Action<PlayerGetFriendsResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerGetFriends), ReqType.PLAYER_GET_FRIENDS,
            new PlayerGetFriendsRequest { PlayerID = playerId, Index = index, PageCount = count, FriendState = friendState }, callback,
            log: $"{nameof(OperPlayerGetFriends)} index:{index} count:{count}", quiet: true);
}

public static class OperPlayerSearch
{
    public static void DoOperation(string searchKey, Action<PlayerInfoGetResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerSearch), ReqType.PLAYER_SEARCH, new StringRequest { Val = searchKey }, callback);
}

/// <summary>Whether the player follows another.</summary>
public static class OperPlayerGetRelation
{
    public static void DoOperation(int playerId, Action<BoolResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerGetRelation), ReqType.PLAYER_GET_RELATION, new IntRequest { Val = playerId }, callback);
}

/// <summary>What everybody may know of some players, in their order. Those whom the server doesn't know are left out.</summary>
public static class OperPlayerGetInfo
{
    /// <param name="quiet">For lists that fill; whoever has clicked on a player hears of a refusal.</param>
    public static void DoOperation(List<int> queryPlayerList, Action<List<PlayerBriefInfo>>? callback, bool quiet = false) =>
        Operation.Do<PlayerInfoGetResponse>(nameof(OperPlayerGetInfo), ReqType.PLAYER_INFO_GET,
            new PlayerInfoGetRequest { IdList = queryPlayerList },
            (reply, _) =>
            {
                var known = queryPlayerList.Where(reply!.InfoList.ContainsKey);
                callback?.Invoke([.. known.Select(id => reply.InfoList[id])]);
            },
            log: $"{nameof(OperPlayerGetInfo)} queryCount:{queryPlayerList.Count}", quiet: quiet);
}

/// <summary>Who is there, and who plays.</summary>
public static class OperPlayerGetStatus
{
    public static void DoOperation(List<int> queryPlayerList, Action<PlayerInfoGetStatusResponse?, int>? callback) =>
        GameNetUtils.PlayerRPC(ReqType.PLAYER_INFO_GET_STATUS, new PlayerInfoGetStatusRequest { IdList = queryPlayerList },
            (data, errCode) =>
            {
                if (errCode == 0) callback?.Invoke(data as PlayerInfoGetStatusResponse, 0);
            }, aside: true);
}

/// <summary>The players of a leaderboard, the best first.</summary>
public static class OperPlayerTopGet
{
    public static void DoOperation(TopType topType, Action<IntArrayResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTopGet), ReqType.PLAYER_TOP_GET, new IntRequest { Val = (int)topType }, callback, quiet: true);
}

public static class OperPlayerGetGameRecord
{
    public static void DoOperation(List<int> gameClassId, Action<PlayerGetGameRecordResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerGetGameRecord), ReqType.PLAYER_GET_GAME_RECORD,
            new PlayerGetGameRecordRequest { GameClassId = gameClassId }, callback,
            quiet: true);
}
