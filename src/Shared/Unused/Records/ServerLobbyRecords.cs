namespace Common;

/// <summary>A player came back on a new connection.</summary>
public class LobbyReconnectRequest : LobbyRequestData
{
    public int Conn, PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Conn);
        w.Int32(ref PlayerId);
    }
}

/// <summary>A player's connection was lost.</summary>
public class LobbyLoseConnectionRequest : LobbyRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Brings a player into a match, a given one or any of its class.</summary>
public class LobbyStartGameRequest : LobbyRequestData
{
    public GamePlayerInfo? PlayerInfo;
    public int GameClassId;
    public int GameId = -1;
    public bool ForceNewGame;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref PlayerInfo);
        w.UInt16(ref GameClassId);
        w.Int32(ref GameId);
        w.Bool(ref ForceNewGame);
    }
}

/// <summary>Brings a team into a match.</summary>
public class LobbyTeamStartGameRequest : LobbyRequestData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}

/// <summary>Lets a player watch a match.</summary>
public class LobbyObserveGameRequest : LobbyRequestData
{
    public GamePlayerInfo? PlayerInfo;
    public int PlayerId = -1;
    public int GameId = -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref PlayerInfo);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
    }
}

/// <summary>A player leaves his match.</summary>
public class LobbyExitGameRequest : LobbyRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>A player returns to his unfinished match.</summary>
public class LobbyResumeGameRequest : LobbyRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Throws a player out of a match.</summary>
public class LobbyKickoutGameRequest : LobbyRequestData
{
    public int PlayerId, GameId;
    public bool NotifyClient = true;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
        w.Bool(ref NotifyClient);
    }
}

/// <summary>A robot leaves a match.</summary>
public class LobbyRobotExitGameRequest : LobbyRequestData
{
    public int PlayerId, GameId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
    }
}

/// <summary>A game master asks for a page of the running matches.</summary>
public class LobbyGameListRequest : LobbyRequestData
{
    public GamePlayerInfo? PlayerInfo;
    public int Page;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref PlayerInfo);
        w.Int32(ref Page);
    }
}
