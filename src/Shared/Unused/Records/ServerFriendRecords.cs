namespace Common;

/// <summary>The profile of the player who is now followed.</summary>
public class PlayerFollowResponse : ResponseData
{
    public PlayerBriefInfo? Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Info);
    }
}

/// <summary>Sent when a player goes online or offline.</summary>
public class PlayerInfoSetStatusRequest : PlayerInfoRequestData
{
    public int PlayerID;
    public bool Value;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerID);
        w.Bool(ref Value);
    }
}

/// <summary>The performance of a player in a match.</summary>
public class PlayerGameRecordRequest : PlayerRequestData
{
    public int GameClassId;
    public bool IsPrivate, End, Win, MVP;
    public int Score, Rank, KillCount, KillSelfCount, KillFriendCount, DieCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref GameClassId);
        w.Bool(ref IsPrivate);
        w.Bool(ref End);
        w.Bool(ref Win);
        w.Bool(ref MVP);
        w.Byte(ref Score);
        w.Byte(ref Rank);
        w.Byte(ref KillCount);
        w.Byte(ref KillSelfCount);
        w.Byte(ref KillFriendCount);
        w.Byte(ref DieCount);
    }
}

/// <summary>The performance of a player in a match of a particular style.</summary>
public class PlayerGameStyleRecordRequest : PlayerRequestData
{
    public int GameClassId;
    public bool Win;
    public GameStyle Style;
    public GameStyleRate Rate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref GameClassId);
        w.Bool(ref Win);
        w.Byte(ref Style);
        w.Byte(ref Rate);
    }
}
