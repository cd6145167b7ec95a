namespace Common;

/// <summary>An entry of the rank leaderboard.</summary>
public sealed class RankTopItem : TopItem
{
    public int Rank, Score;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Rank);
        w.Int32(ref Score);
    }
}
