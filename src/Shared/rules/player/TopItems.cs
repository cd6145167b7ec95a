namespace Common;

public enum TopType { Rank }

/// <summary>An entry of a leaderboard.</summary>
public class TopItem : MySerializable
{
    public TopType TopType;
    public int PlayerId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Byte(ref TopType);
        w.Int32(ref PlayerId);
    }
}

/// <summary>An entry of the leaderboard of ranks.</summary>
public sealed class RankTopItem : TopItem
{
    public int Rank, Score;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref Rank);
        w.Int32(ref Score);
    }
}
