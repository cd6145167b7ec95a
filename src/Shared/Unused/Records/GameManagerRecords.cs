namespace Common;

/// <summary>Request to create a match.</summary>
public class GaMaCreateRequest : RequestData
{
    public int GameClassId, GameId;
    public GameStyle Style;
    public int Rank;
    public bool Private;
    public int StyleRobotIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref GameClassId);
        w.Int32(ref GameId);
        w.Byte(ref Style);
        w.Byte(ref Rank);
        w.Bool(ref Private);
        w.Byte(ref StyleRobotIndex);
    }
}

/// <summary>The node that runs the new match.</summary>
public class GaMaCreateResponse : ResponseData
{
    public int NodeId, Handle;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref NodeId);
        w.Int32(ref Handle);
    }
}

/// <summary>Reply of a running game manager, with its current load.</summary>
public class GaMaAliveResponse : ResponseData
{
    public string Ip;
    public int Port, NodeId, Handle, Weight;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Ip);
        w.Int32(ref Port);
        w.Int32(ref NodeId);
        w.Int32(ref Handle);
        w.Int32(ref Weight);
    }
}

/// <summary>Request to reserve a place in a match for a player, who will identify themselves with the cookie.</summary>
public class GaMaPreStartGameRequest : RequestData
{
    public int GameId;
    public GamePlayerInfo? PlayerInfo;
    public int Faction, Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.Record(ref PlayerInfo);
        w.Byte(ref Faction);
        w.Int32(ref Cookie);
    }
}

/// <summary>Request to reserve places in a match for a team, whose players will identify themselves with the cookie.</summary>
public class GaMaPreStartTeamRequest : RequestData
{
    public int GameId;
    public Team? Team;
    public int Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.Record(ref Team);
        w.Int32(ref Cookie);
    }
}

/// <summary>Request to let a player watch a match. They will identify themselves with the cookie.</summary>
public class GaMaPreObserveGameRequest : RequestData
{
    public int GameId;
    public GamePlayerInfo? PlayerInfo;
    public int PlayerId, Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.Record(ref PlayerInfo);
        w.Int32(ref PlayerId);
        w.Int32(ref Cookie);
    }
}

/// <summary>Sent when a player leaves a match.</summary>
public class GaMaPlayerExitRequest : RequestData
{
    public int GameId, PlayerId;
    public bool NotifyClient = true;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.Int32(ref PlayerId);
        w.Bool(ref NotifyClient);
    }
}
