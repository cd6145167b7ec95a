namespace Common;

/// <summary>The latest messages of a channel.</summary>
public class ChatQueryListResponse : ResponseData
{
    public List<ChatMessageInfo?> ChatInfoList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref ChatInfoList, Codecs.ExactRecord);
    }
}

/// <summary>Request to the chat service to add a message.</summary>
public class ChatAddMessageRequest : RequestData
{
    public ChatMessageInfo? MessageInfo;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.ExactRecord(ref MessageInfo);
    }
}

/// <summary>Request to send the messages of a channel to a player.</summary>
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

/// <summary>Request to stop sending the messages of a channel to a player.</summary>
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

/// <summary>Tells the chat service which connection a player uses.</summary>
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
