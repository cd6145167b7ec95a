namespace Common;

/// <summary>Request to a node to take over a player who has logged in.</summary>
public class PMCreateRequest : RequestData
{
    public Player? Player;
    public int Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Player);
        w.Int32(ref Cookie);
    }
}

/// <summary>The node that handles the player's requests.</summary>
public class PMCreateResponse : ResponseData
{
    public int NodeId, Handle;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref NodeId);
        w.Int32(ref Handle);
    }
}

/// <summary>Sent before a player connects, with the cookie that identifies them.</summary>
public class PMLoginPrepareRequest : RequestData
{
    public int PlayerId, Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref Cookie);
    }
}

/// <summary>The handle for the player's requests, and their complete profile.</summary>
public class PMConnectResponse : ResponseData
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

/// <summary>Reply of a running player manager, with its current load.</summary>
public class PMAliveResponse : ResponseData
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
