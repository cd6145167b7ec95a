namespace Common;

/// <summary>The last lines of a channel, from the chat service.</summary>
public class ChatQueryListResponse : ResponseData
{
    public List<ChatMessageInfo?> ChatInfoList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref ChatInfoList, Codecs.ExactRecord);
    }
}

/// <summary>Hands a line to the chat service.</summary>
public class ChatAddMessageRequest : RequestData
{
    public ChatMessageInfo? MessageInfo;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.ExactRecord(ref MessageInfo);
    }
}

/// <summary>Listens to a channel for a player.</summary>
public class ChatSubscribeRequest : RequestData
{
    public uint ChannelID;
    public int PlayerID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref ChannelID);
        w.Int32(ref PlayerID);
    }
}

/// <summary>Stops listening to a channel for a player.</summary>
public class ChatUnsubscribeRequest : RequestData
{
    public uint ChannelID;
    public int PlayerID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref ChannelID);
        w.Int32(ref PlayerID);
    }
}

/// <summary>Tells the chat service a player's connection.</summary>
public class ChatConnectRequest : RequestData
{
    public int PlayerID, ConnectionID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerID);
        w.Int32(ref ConnectionID);
    }
}
