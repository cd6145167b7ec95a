namespace Common;

/// <summary>Base class for all requests. Requests without arguments use it directly.</summary>
public class RequestData : MySerializable;

/// <summary>Base class for all replies. The error code is sent separately.</summary>
public class ResponseData : MySerializable;

/// <summary>Base class for all messages that servers push to clients.</summary>
public class MessageData : MySerializable;

/// <summary>Base class for messages that a game server pushes. Messages without arguments use it directly.</summary>
public class GameMessageData : MessageData
{
    /// <summary>The sender's game clock when the message was written.</summary>
    public long NowTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Timestamp(ref NowTime);
    }
}

/// <summary>Base class for requests to a game server. Requests without arguments use it directly.</summary>
public class GameRequestData : RequestData
{
    /// <summary>The client's game clock. Must be set before the request is sent.</summary>
    public long Time;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref Time);
    }
}

/// <summary>Base class for replies of a game server.</summary>
public class GameResponseData : ResponseData
{
    /// <summary>The sender's game clock when the reply was written.</summary>
    public long NowTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Timestamp(ref NowTime);
    }
}

/// <summary>Base class for requests that move players into and out of matches.</summary>
public class LobbyRequestData : RequestData;

/// <summary>Base class for the lobby's replies.</summary>
public class LobbyResponseData : ResponseData
{
    /// <summary>The sender's game clock when the reply was written.</summary>
    public long NowTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Timestamp(ref NowTime);
    }
}

/// <summary>Base class for requests that the player server handles for a single player.</summary>
public class PlayerRequestData : RequestData;

/// <summary>Base class for requests about lobby teams.</summary>
[WrittenAsBase]
public class TeamRequestData : RequestData;

/// <summary>Base class for requests for information about players.</summary>
[WrittenAsBase]
public class PlayerInfoRequestData : RequestData;

/// <summary>Base class for requests to the account server.</summary>
public class AAARequestData : RequestData;
