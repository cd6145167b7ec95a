namespace Common;

/// <summary>Which friends of a player to list: players whom they follow, players who follow them, or only mutual followers.</summary>
public enum FriendState { Follower, Fans, Both }

/// <summary>Request to follow a player or to stop following them.</summary>
public class PlayerFollowRequest : PlayerRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Request for one page of the players who follow a player or are followed by them.</summary>
public class PlayerGetFriendsRequest : PlayerRequestData
{
    public int PlayerID, Index, PageCount;
    public FriendState FriendState;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerID);
        w.Int32(ref Index);
        w.Int32(ref PageCount);
        w.Int32(ref FriendState);
    }
}

public class PlayerGetFriendsResponse : ResponseData
{
    public List<FriendItem?> FriendsList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref FriendsList, Codecs.Record);
    }
}

/// <summary>Request for the public profiles of players.</summary>
public class PlayerInfoGetRequest : PlayerInfoRequestData
{
    public List<int> IdList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref IdList, Codecs.Int32);
    }
}

/// <summary>Public profiles by player id. Unknown players are left out.</summary>
public class PlayerInfoGetResponse : ResponseData
{
    public Dictionary<int, PlayerBriefInfo> InfoList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Values(ref InfoList, info => info.Id);
    }
}

/// <summary>Request for the status of players: whether they are online, and whether they are in a match.</summary>
public class PlayerInfoGetStatusRequest : PlayerInfoRequestData
{
    public List<int> IdList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref IdList, Codecs.Int32);
    }
}

/// <summary>Whether players are online and whether they are in a match, by player id.</summary>
public class PlayerInfoGetStatusResponse : ResponseData
{
    public Dictionary<int, PlayerBriefStatus?> StatusDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref StatusDict, Codecs.Int32, Codecs.Record);
    }
}

/// <summary>Request for the player's statistics in several modes.</summary>
public class PlayerGetGameRecordRequest : PlayerRequestData
{
    public List<int> GameClassId = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref GameClassId, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>The player's statistics, with one entry for each requested mode.</summary>
public class PlayerGetGameRecordResponse : ResponseData
{
    public List<PlayerGameData?> PlayerGameData = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref PlayerGameData, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>Request to update an entry of a leaderboard.</summary>
public class TopUpdateRequest : RequestData
{
    public TopItem? TopItem;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref TopItem);
    }
}
