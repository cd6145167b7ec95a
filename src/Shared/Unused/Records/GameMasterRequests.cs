namespace Common;

/// <summary>Posts an announcement.</summary>
public class GMAddNoticeRequest : GMRequestData
{
    public string NoticeContent;
    public int NoticeType, RetryTimes;

    /// <summary>Seconds between two showings.</summary>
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

/// <summary>Withdraws an announcement.</summary>
public class GMRemoveNoticeRequest : GMRequestData
{
    public int Index;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Index);
    }
}

/// <summary>Makes players game masters, or takes that from them.</summary>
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

/// <summary>Bans players, or lets them in again.</summary>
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

/// <summary>Silences a player for some seconds.</summary>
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

/// <summary>Posts a chat line.</summary>
public class GMSendMessageRequest : GMRequestData
{
    public ChatMessageInfo? Message;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Message);
    }
}

/// <summary>Changes the text, name and icon of a chat line.</summary>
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

/// <summary>Deletes a chat line.</summary>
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

/// <summary>A game-master request with one number.</summary>
public class GMIntRequest : GMRequestData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

/// <summary>A game-master request with one unsigned number.</summary>
public class GMUIntRequest : GMRequestData
{
    public uint Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref Val);
    }
}

/// <summary>Gives items to a player.</summary>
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
