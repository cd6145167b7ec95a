namespace Common;

/// <summary>Sent when the player is connected, with the handle for their requests and their complete profile.</summary>
public class PlayerConnectMsg : MessageData
{
    public int Handle;
    public Player? Player;
    public bool EnterLobby = true;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Handle);
        w.Record(ref Player);
        w.Bool(ref EnterLobby);
    }
}

/// <summary>Request that measures the latency to the player server.</summary>
public class PlayerPingRequest : PlayerRequestData;

public class PlayerPingResponse : ResponseData;

/// <summary>Request to join a match. Style and rank are only sent if UseStyleRank is set.</summary>
public class PlayerStartGameRequest : PlayerRequestData
{
    public int GameClassId;
    public int GameId = -1;
    public bool UseStyleRank;
    public GameStyle Style;
    public int Rank;
    public bool ForceNewGame;
    public int CharacterClassId, WeaponClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref GameClassId);
        w.Int32(ref GameId);
        w.Bool(ref UseStyleRank);
        if (UseStyleRank)
        {
            w.Byte(ref Style);
            w.Byte(ref Rank);
        }
        w.Bool(ref ForceNewGame);
        w.UInt16(ref CharacterClassId);
        w.UInt16(ref WeaponClassId);
    }
}

/// <summary>Request to watch a match, identified by its id or by a player in it.</summary>
public class PlayerObserveGameRequest : PlayerRequestData
{
    public int PlayerId = -1;
    public int GameId = -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
    }
}

/// <summary>Request for one page of the players in running matches.</summary>
public class PlayerGameListRequest : PlayerRequestData
{
    public int Page;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Page);
    }
}

/// <summary>The items that the player loses by leaving the match.</summary>
public class PlayerExitGameResponse : ResponseData
{
    public Dictionary<PlayerItemType, int> PunishDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref PunishDict, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte | CollectionOptions.NullAsEmpty);
    }
}

/// <summary>The address of the server that runs the player's match, and the cookie that the client must present there.</summary>
public class LobbyStartGameMsg : MessageData
{
    public string Ip;
    public int Port, ManagerHandle, Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Ip);
        w.Int32(ref Port);
        w.Int32(ref ManagerHandle);
        w.Int32(ref Cookie);
    }
}

/// <summary>Sent when the player can return to an unfinished match.</summary>
public class LobbyReEnterMsg : MessageData
{
    public int ClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ClassId);
    }
}

/// <summary>Players who join the match, or who are in it when the client joins.</summary>
public class PlayerListMsg : MessageData
{
    public List<GamePlayerInfo?> PlayerList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref PlayerList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

public class PlayerChangeNameRequest : PlayerRequestData
{
    public string Name;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Name);
    }
}

public class PlayerChangeIconRequest : PlayerRequestData
{
    public string IconName;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref IconName);
    }
}

public class PlayerChangeGenderRequest : PlayerRequestData
{
    public GenderType Gender;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Gender);
    }
}

/// <summary>Request to buy an item for the collection.</summary>
public class PlayerCollectionActiveRequest : PlayerRequestData
{
    public int Id;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Id);
    }
}
