namespace Common;

/// <summary>Somebody whom a player follows, or who follows him.</summary>
public sealed class FriendItem : MySerializable
{
    public int PlayerId;

    /// <summary>Since when.</summary>
    public long FollowTime;

    public int Score;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int64(ref FollowTime);
        w.Int32(ref Score);
    }
}

public sealed class PlayerBriefStatus : MySerializable
{
    public bool Online, InGame;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Online);
        w.Bool(ref InGame);
    }
}
