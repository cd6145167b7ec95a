namespace Common;

/// <summary>Brings a player who logged in to a node.</summary>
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

/// <summary>Where the player is served.</summary>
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

/// <summary>A player who will show the cookie is about to connect.</summary>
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

/// <summary>The handle that serves the player, and his whole profile.</summary>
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

/// <summary>A player manager is alive and bears this load.</summary>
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
