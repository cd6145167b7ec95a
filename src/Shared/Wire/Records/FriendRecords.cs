namespace Common;

public enum FriendState { Follower, Fans, Both }

/// <summary>Follows a player, or no longer.</summary>
public class PlayerFollowRequest : PlayerRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Asks for a page of the players that a player follows, or who follow him.</summary>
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

/// <summary>Asks what everybody may know about players.</summary>
public class PlayerInfoGetRequest : PlayerInfoRequestData
{
    public List<int> IdList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref IdList, Codecs.Int32);
    }
}

/// <summary>Players by their ids. Unknown ones are left out.</summary>
public class PlayerInfoGetResponse : ResponseData
{
    public Dictionary<int, PlayerBriefInfo> InfoList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Values(ref InfoList, info => info.Id);
    }
}

/// <summary>Asks whether players are online and in a match.</summary>
public class PlayerInfoGetStatusRequest : PlayerInfoRequestData
{
    public List<int> IdList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref IdList, Codecs.Int32);
    }
}

/// <summary>Whether players are online and in a match, by their ids.</summary>
public class PlayerInfoGetStatusResponse : ResponseData
{
    public Dictionary<int, PlayerBriefStatus?> StatusDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref StatusDict, Codecs.Int32, Codecs.Record);
    }
}

/// <summary>Asks for the player's totals in game classes.</summary>
public class PlayerGetGameRecordRequest : PlayerRequestData
{
    public List<int> GameClassId = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref GameClassId, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>The player's totals, one for each game class.</summary>
public class PlayerGetGameRecordResponse : ResponseData
{
    public List<PlayerGameData?> PlayerGameData = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref PlayerGameData, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>Changes an entry of a leaderboard.</summary>
public class TopUpdateRequest : RequestData
{
    public TopItem? TopItem;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref TopItem);
    }
}
