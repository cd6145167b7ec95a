namespace Common;

/// <summary>Base of every request; sent bare where a request has no argument.</summary>
public class RequestData : MySerializable;

/// <summary>Base of every reply. Its error code travels beside the record.</summary>
public class ResponseData : MySerializable;

/// <summary>Base of every pushed message.</summary>
public class MessageData : MySerializable;

/// <summary>Base of what a game server pushes; sent bare for messages without arguments.</summary>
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

/// <summary>Base of the requests to a game server; sent bare where a request has no argument.</summary>
public class GameRequestData : RequestData
{
    /// <summary>The client's game clock, set by whoever sends the request.</summary>
    public long Time;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref Time);
    }
}

/// <summary>Base of the replies of a game server.</summary>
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

/// <summary>Base of the requests that bring players into matches and out of them.</summary>
public class LobbyRequestData : RequestData;

/// <summary>Base of the lobby's replies.</summary>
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

/// <summary>Base of the requests that the player server handles for one player.</summary>
public class PlayerRequestData : RequestData;

/// <summary>Base of the requests about lobby teams. Travels as a <see cref="RequestData"/>.</summary>
public class TeamRequestData : RequestData;

/// <summary>Base of the requests for information about players. Travels as a <see cref="RequestData"/>.</summary>
public class PlayerInfoRequestData : RequestData;

/// <summary>Base of the requests to the account server.</summary>
public class AAARequestData : RequestData;
