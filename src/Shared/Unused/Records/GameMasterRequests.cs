namespace Common;

/// <summary>Request to post an announcement.</summary>
public class GMAddNoticeRequest : GMRequestData
{
    public string NoticeContent;
    public int NoticeType, RetryTimes;

    /// <summary>Seconds from one display to the next.</summary>
    public int Duration;

    public long StartTime, EndTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref NoticeContent);
        w.Int32(ref NoticeType);
        w.UInt16(ref RetryTimes);
        w.Int32(ref Duration);
        w.Int64(ref StartTime);
        w.Int64(ref EndTime);
    }
}

/// <summary>Request to withdraw an announcement.</summary>
public class GMRemoveNoticeRequest : GMRequestData
{
    public int Index;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Index);
    }
}

/// <summary>Request to grant players the rights of game masters, or to revoke them.</summary>
public class GMSetPrivilegeRequest : GMRequestData
{
    public bool IsGM;
    public List<int> PlayerIDList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref IsGM);
        w.List(ref PlayerIDList, Codecs.Int32);
    }
}

/// <summary>Request to ban players, or to lift their ban.</summary>
public class GMBanPlayerRequest : GMRequestData
{
    public bool IsBan;
    public List<int> PlayerIDList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref IsBan);
        w.List(ref PlayerIDList, Codecs.Int32);
    }
}

/// <summary>Request to mute a player in the chat for a number of seconds.</summary>
public class GMBlockChatRequest : GMRequestData
{
    public int PlayerId, BlockSeconds;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref BlockSeconds);
    }
}

/// <summary>Request to post a chat message.</summary>
public class GMSendMessageRequest : GMRequestData
{
    public ChatMessageInfo? Message;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Message);
    }
}

/// <summary>Request to change the text, name and icon of a chat message.</summary>
public class GMEditMessageRequest : GMRequestData
{
    public uint ChannelId;
    public int Index;
    public string Content, Name, Icon;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref ChannelId);
        w.Int32(ref Index);
        w.String(ref Content);
        w.String(ref Name);
        w.String(ref Icon);
    }
}

/// <summary>Request to delete a chat message.</summary>
public class GMDeleteMessageRequest : GMRequestData
{
    public int Index;
    public uint ChannelId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Index);
        w.UInt32(ref ChannelId);
    }
}

public class GMIntRequest : GMRequestData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

public class GMUIntRequest : GMRequestData
{
    public uint Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref Val);
    }
}

/// <summary>Request to give items to a player.</summary>
public class GMAddPropRequest : GMRequestData
{
    public int PlayerId;
    public PlayerAwardRequest? Award;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Record(ref Award);
    }
}
