/*
 * Handles the requests by which players follow, look up and compare each other. A follow is stored
 * only in the account of the player who follows, with its time, while both players' records hold
 * counts that must be kept in step with it. Follow and Unfollow therefore change the stored follow
 * first and then share UpdateFollowCounts, which adjusts the counts and notifies the other player.
 * The remaining handlers only read: they query the accounts, or ask the matches and teams who is
 * present, and limit how much one reply can contain. Profile lookups and the search build their
 * replies with the same helper, ToInfoResponse.
 */
using Common;

namespace Server;

/// <summary>Requests about other players: their profiles and online status, followers and friends, the search and the ranking.</summary>
sealed class SocialRequests
{
    /// <summary>
    /// MaxIdsPerRequest limits the ids in profile and status requests and also the page size of
    /// friend lists.
    /// </summary>
    const int MaxSearchResults = 20, MaxIdsPerRequest = 200;

    readonly DataStore store;
    readonly Sessions sessions;
    readonly Matches matches;
    readonly Teams teams;

    public SocialRequests(RequestTable<Session> requests, DataStore store, Sessions sessions, Matches matches, Teams teams)
    {
        (this.store, this.sessions, this.matches, this.teams) = (store, sessions, matches, teams);
        requests.Add<PlayerFollowRequest>(ReqType.PLAYER_ADD_FOLLOW, Follow);
        requests.Add<PlayerFollowRequest>(ReqType.PLAYER_REMOVE_FOLLOW, Unfollow);
        // This tells only whether the requesting player follows the other one, not the reverse.
        requests.Add<IntRequest>(ReqType.PLAYER_GET_RELATION, (me, request) =>
            new BoolResponse { Val = me.Account.Follows.ContainsKey(request.Val) });
        requests.Add<PlayerGetFriendsRequest>(ReqType.PLAYER_GET_FRIENDS, GetFriends);
        requests.Add<StringRequest>(ReqType.PLAYER_SEARCH, Search);
        // The limit applies before the lookup, so unknown ids use up places too. OfType then drops
        // the nulls that they produce.
        requests.Add<PlayerInfoGetRequest>(ReqType.PLAYER_INFO_GET, (_, request) =>
            ToInfoResponse(request.IdList.Take(MaxIdsPerRequest).Select(store.Accounts.Find).OfType<Account>()));
        requests.Add<PlayerInfoGetStatusRequest>(ReqType.PLAYER_INFO_GET_STATUS, GetStatus);
        requests.Add<IntRequest>(ReqType.PLAYER_TOP_GET, GetTop);
        // A mode without a record gets a new one with just its id, so the reply has one entry per
        // requested mode, in the same order.
        requests.Add<PlayerGetGameRecordRequest>(ReqType.PLAYER_GET_GAME_RECORD, (me, request) => new PlayerGetGameRecordResponse
        {
            PlayerGameData = [.. request.GameClassId.Select(mode =>
                me.Player.DataGameRecord.GetValueOrDefault(mode) ?? new PlayerGameData { GameClassId = mode })],
        });
    }

    /// <returns>Whether the two players follow each other now.</returns>
    Reply Follow(Session me, PlayerFollowRequest request)
    {
        if (request.PlayerId == me.Id || store.Accounts.Find(request.PlayerId) == null) return ErrCode.PLAYER_NOT_EXIST;
        if (me.Account.Follows.ContainsKey(request.PlayerId)) return ErrCode.PLAYER_INSERT_DUMPLICATE;
        // This check comes after the one for duplicates, so a player at the limit who repeats a
        // follow is told about the duplicate.
        if (me.Account.Follows.Count >= Const.MAX_FOLLOWER) return ErrCode.PLAYER_MAX_FOLLOWER;
        store.Accounts.Edit(me.Id).Follows.Add(request.PlayerId, TimeManager.Instance.GetTime());
        // The robot must follow back before UpdateFollowCounts runs, because that method reads the
        // robot's follows to see whether the relation is mutual. FollowBack has already counted
        // the robot as a fan, so only the message is left to send. If the robot still follows the
        // player from an earlier time, FollowBack returns false and no second fan is counted.
        if (store.Accounts.Edit(request.PlayerId) is { Player.IsRobot: true } robot && RobotAccounts.FollowBack(robot, me.Account))
            me.Push(MsgType.PLAYER_FANS_ADD);
        return UpdateFollowCounts(me, request.PlayerId, 1, MsgType.PLAYER_FANS_ADD, MsgType.PLAYER_BOTH_FOLLOW_ADD);
    }

    /// <returns>Whether the two players followed each other until now.</returns>
    Reply Unfollow(Session me, PlayerFollowRequest request) =>
        store.Accounts.Edit(me.Id).Follows.Remove(request.PlayerId)
            ? UpdateFollowCounts(me, request.PlayerId, -1, MsgType.PLAYER_FANS_REMOVE, MsgType.PLAYER_BOTH_FOLLOW_REMOVE)
            : ErrCode.PLAYER_NOT_EXIST;

    /// <summary>
    /// Updates the follower counts of both players. The follower's client updates its own counts from the reply; the other player gets a
    /// message.
    /// </summary>
    Reply UpdateFollowCounts(Session me, int otherId, int change, int fansMessage, int bothMessage)
    {
        var other = store.Accounts.Edit(otherId);
        // Only the other player's follows are read, and a change by this player doesn't touch
        // them. So the same test works after adding and after removing a follow.
        var isMutual = other.Follows.ContainsKey(me.Id);
        // FollowersCount is the number of players that somebody follows, and FansCount the number
        // who follow them. If A follows B, who already follows A, then A's FollowersCount, B's
        // FansCount and both BothFollowCounts rise by one.
        me.EditPlayer().FollowersCount += change;
        other.Player.FansCount += change;
        // A player without a session gets no message, but their stored counts change all the same.
        sessions.Find(otherId)?.Push(fansMessage);
        if (isMutual)
        {
            me.Player.BothFollowCount += change;
            other.Player.BothFollowCount += change;
            sessions.Find(otherId)?.Push(bothMessage);
        }
        return new BoolResponse { Val = isMutual };
    }

    Reply GetFriends(Session me, PlayerGetFriendsRequest request)
    {
        // The list can belong to any player, not just the one who asks.
        if (store.Accounts.Find(request.PlayerID) is not { } owner) return ErrCode.PLAYER_NOT_EXIST;
        // Follows are stored only with the follower, so finding fans means searching all accounts.
        // The query is deferred and runs only if the switch below selects it.
        var fans = from account in store.Accounts.All
                   where account.Follows.ContainsKey(request.PlayerID)
                   select (Account: account, Since: account.Follows[request.PlayerID]);
        // Skip accounts that were lost with a corrupt file.
        var followed = from follow in owner.Follows
                       let account = store.Accounts.Find(follow.Key)
                       where account != null
                       select (Account: account, Since: follow.Value);
        // Any other state gives the mutual friends: those whom the owner follows and who follow
        // the owner.
        var list = request.FriendState switch
        {
            FriendState.Follower => followed,
            FriendState.Fans => fans,
            _ => followed.Where(friend => friend.Account.Follows.ContainsKey(request.PlayerID)),
        };
        // Newest follows come first. Index counts entries, not pages: Index 40 with PageCount 20
        // skips 40 entries and returns the next 20. A negative Index starts at the beginning, and
        // a PageCount of zero or less gives an empty page.
        var page = from friend in list.OrderByDescending(friend => friend.Since)
                       .Skip(Math.Max(0, request.Index)).Take(Math.Clamp(request.PageCount, 0, MaxIdsPerRequest))
                   let player = friend.Account.Player
                   select new FriendItem { PlayerId = player.Id, FollowTime = friend.Since, Score = player.Score };
        return new PlayerGetFriendsResponse { FriendsList = [.. page] };
    }

    /// <summary>Finds players by part of their name or by their id. Robots are found by their name in any language.</summary>
    Reply Search(Session me, StringRequest request)
    {
        var searchText = request.Val.Trim();
        // Every name contains the empty string, so an empty search would otherwise return the
        // first 20 accounts.
        return searchText == ""
            ? ToInfoResponse([])
            : ToInfoResponse(store.Accounts.All.Where(account => IsMatch(account.Player)).Take(MaxSearchResults));

        bool IsMatch(Player player)
        {
            // An id must match completely, while a name may match in part: "12" finds player 12,
            // but player 123 only if their name contains it.
            if (ContainsSearchText(player.Name) || player.Id.ToString() == searchText) return true;
            // A lookup returns an empty sequence for an unknown key, so a robot without
            // translations simply doesn't match here.
            return player.IsRobot && RobotAccounts.NamesInAllLanguages[player.Name].Any(ContainsSearchText);
        }

        bool ContainsSearchText(string name) => name.Contains(searchText, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>
    /// Returns who is online and who is playing. Other players count as playing until they are back in their team. The requesting player
    /// counts as playing only while they can return to a match.
    /// </summary>
    Reply GetStatus(Session me, PlayerInfoGetStatusRequest request) => new PlayerInfoGetStatusResponse
    {
        StatusDict = request.IdList.Distinct().Take(MaxIdsPerRequest).ToDictionary(id => id, PlayerBriefStatus? (id) => new()
        {
            Online = matches.IsConnected(id) || store.Accounts.Find(id)?.Player.IsRobot == true,
            InGame = matches.IsPlaying(id) || id != me.Id && teams.IsPlaying(id),
        }),
    };

    Reply GetTop(Session me, IntRequest request)
    {
        if (request.Val != (int)TopType.Rank) return ErrCode.ERR_INVALID_DATA;
        // Accounts without a name are left out. Equal scores are ordered by id, so the ranking
        // doesn't change between two requests with the same data.
        var best = store.Accounts.All.Select(account => account.Player).Where(player => player.Name != "")
            .OrderByDescending(player => player.Score).ThenBy(player => player.Id).Take(Const.TOP_MAX);
        return new IntArrayResponse { Val = [.. best.Select(player => player.Id)] };
    }

    /// <summary>
    /// Duplicates must go before ToDictionary, which throws on a repeated key: the ids 7, 7 and 9
    /// give two entries.
    /// </summary>
    static PlayerInfoGetResponse ToInfoResponse(IEnumerable<Account> accounts) => new()
    {
        InfoList = accounts.Select(account => account.Player).DistinctBy(player => player.Id)
            .ToDictionary(player => player.Id, ToBriefInfo),
    };

    static PlayerBriefInfo ToBriefInfo(Player player) => new()
    {
        Id = player.Id, Name = player.Name, Icon = player.Icon, Male = player.Gender == GenderType.Male,
        Rank = player.Rank, Score = player.Score, FansCount = player.FansCount,
        // Robots can follow more players than the message can count.
        FollowersCount = Math.Min(player.FollowersCount, byte.MaxValue),
    };
}
