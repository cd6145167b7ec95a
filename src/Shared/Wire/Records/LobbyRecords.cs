namespace Common;

/// <summary>Sent when a player comes online.</summary>
public class LobbyLoginRequest : LobbyRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>
/// One page of the players in running matches. PlayerCount and GameCount include matches that haven't started yet; the GameStart counts
/// don't.
/// </summary>
public class LobbyGameListResponse : LobbyResponseData
{
    public int CurrentPage, TotalPage, PlayerCount, GameCount, GameStartPlayerCount, GameStartCount;
    public List<LobbyInGamePlayerInfo?> PlayerList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CurrentPage);
        w.Int32(ref TotalPage);
        w.Int32(ref PlayerCount);
        w.Int32(ref GameCount);
        w.Int32(ref GameStartPlayerCount);
        w.Int32(ref GameStartCount);
        w.List(ref PlayerList, Codecs.Record);
    }
}

/// <summary>A player in a running match.</summary>
public class LobbyInGamePlayerInfo : MySerializable
{
    public int NodeId, Handle, PlayerId, GameId;
    public string Name = "";
    public int Level, Rank, HideRank;
    public GameStyle Style;
    public int GameClassId;
    public float TimeElapsed;
    public int PlayerCount;
    public bool IsPrivate;

    /// <summary>Not serialised.</summary>
    public long StartTime;

    /// <summary>Not serialised.</summary>
    public int Cookie;

    public override void Fields(Serializer w)
    {
        w.Int32(ref NodeId);
        w.Int32(ref Handle);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
        w.String(ref Name);
        w.Byte(ref Level);
        w.Byte(ref Rank);
        w.Byte(ref HideRank);
        w.Byte(ref Style);
        w.UInt16(ref GameClassId);
        w.Float(ref TimeElapsed);
        w.Byte(ref PlayerCount);
        w.Bool(ref IsPrivate);
    }
}

/// <summary>The server nodes that run matches.</summary>
public class LobbyGaMaInfoResponse : LobbyResponseData
{
    public List<LobbyGameManagerInfo?> InfoList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref InfoList, Codecs.Record);
    }
}
