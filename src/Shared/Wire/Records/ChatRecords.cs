namespace Common;

/// <summary>A chat message. Players of rank 0 have no badge.</summary>
public class ChatMessageInfo : MySerializable
{
    public int PlayerId;
    public uint ChannelId;
    public string Name, Icon, Content;
    public long Time;
    public int Rank;

    public override void Fields(Serializer w)
    {
        w.Int32(ref PlayerId);
        w.UInt32(ref ChannelId);
        w.String(ref Name);
        w.String(ref Icon);
        w.String(ref Content);
        w.Int64(ref Time);
        w.UInt16(ref Rank);
    }
}

/// <summary>Sent when there are new messages in a channel.</summary>
public class ChatAddMessageMsg : MessageData
{
    public uint ChannelID;
    public List<ChatMessageInfo?> MessageList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref ChannelID);
        w.List(ref MessageList, Codecs.ExactRecord);
    }
}

/// <summary>Request to send a message to a channel.</summary>
public class PlayerChatMessageRequest : PlayerRequestData
{
    public string Content;
    public uint ChannelID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Content);
        w.UInt32(ref ChannelID);
    }
}

/// <summary>Request to receive the messages of a channel.</summary>
public class PlayerChatSubscribeRequest : PlayerRequestData
{
    public uint ChannelID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref ChannelID);
    }
}

/// <summary>The latest messages of the channel.</summary>
public class ChatSubscribeResponse : ResponseData
{
    public List<ChatMessageInfo?> ChatInfoList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref ChatInfoList, Codecs.ExactRecord);
    }
}
