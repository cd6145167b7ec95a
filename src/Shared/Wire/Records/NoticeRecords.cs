namespace Common;

public enum NoticeType { Immediately, Delay }

/// <summary>
/// An announcement. It is shown either RetryTimes times from now on, or repeatedly between StartTime and EndTime of the server's game
/// clock.
/// </summary>
public class Notice : MySerializable
{
    public int Id;
    public string Content;
    public NoticeType NoticeType;
    public int RetryTimes;

    /// <summary>Seconds from one display to the next.</summary>
    public int Duration;

    public long StartTime, EndTime;

    public override void Fields(Serializer w)
    {
        w.Int32(ref Id);
        w.String(ref Content);
        w.Int32(ref NoticeType);
        w.Int32(ref RetryTimes);
        w.Int32(ref Duration);
        w.Int64(ref StartTime);
        w.Int64(ref EndTime);
    }
}

public class NoticeAddMsg : MessageData
{
    public Notice? Notice;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.ExactRecord(ref Notice);
    }
}

public class NoticeRemoveMsg : MessageData
{
    public int NoticeID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref NoticeID);
    }
}

/// <summary>All current announcements.</summary>
public class NoticeGetResponse : ResponseData
{
    public List<Notice?> NoticeList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref NoticeList, Codecs.ExactRecord);
    }
}
