namespace Common;

/// <summary>The public profile of a player.</summary>
public class PlayerBriefInfo : MySerializable
{
    public int Id;
    public string Name;
    public bool Male;
    public string Icon;
    public int Score, Rank, FansCount, FollowersCount;

    /// <summary>Time at which the profile expires and must be requested again. Not serialised.</summary>
    public long ExpiredTime;

    public override void Fields(Serializer w)
    {
        w.Int32(ref Id);
        w.String(ref Name);
        w.Bool(ref Male);
        w.String(ref Icon);
        w.Int32(ref Score);
        w.Int16(ref Rank);
        w.Int32(ref FansCount);
        w.Byte(ref FollowersCount);
    }
}
