namespace Common;

/// <summary>An entry of a player's friends list: a player whom they follow, or who follows them.</summary>
public sealed class FriendItem : MySerializable
{
    public int PlayerId;

    /// <summary>Time at which one of the two began to follow the other, by the server's game clock.</summary>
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
