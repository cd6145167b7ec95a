namespace Common;

/// <summary>Sent when a player returns on a new connection.</summary>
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

/// <summary>Sent when a player is disconnected.</summary>
public class LobbyLoseConnectionRequest : LobbyRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Request to add a player to a specific match, or to any match of a mode.</summary>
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

/// <summary>Request to add a team to a match.</summary>
public class LobbyTeamStartGameRequest : LobbyRequestData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}

/// <summary>Request to let a player watch a match.</summary>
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

/// <summary>Sent when a player leaves their match.</summary>
public class LobbyExitGameRequest : LobbyRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Sent when a player returns to their unfinished match.</summary>
public class LobbyResumeGameRequest : LobbyRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Request to remove a player from a match.</summary>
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

/// <summary>Sent when a robot leaves a match.</summary>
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

/// <summary>Request for one page of the running matches. Only game masters may send it.</summary>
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
