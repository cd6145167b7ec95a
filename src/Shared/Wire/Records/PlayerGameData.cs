namespace Common;

/// <summary>A player's statistics in one mode.</summary>
public sealed class PlayerGameData : MySerializable
{
    public int GameClassId, PlayCount, WinCount, MVPCount;

    /// <summary>Number of matches that the player has finished in each place, starting with the first.</summary>
    public int[] RankCount = new int[12];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameClassId);
        w.Int32(ref PlayCount);
        w.Int32(ref WinCount);
        w.Int32(ref MVPCount);
        var count = w.Count(RankCount.Length, CollectionOptions.CountAsByte);
        for (var i = 0; i < count; i++)
        {
            var ignored = 0;
            w.Int32(ref i < RankCount.Length ? ref RankCount[i] : ref ignored);
        }
    }
}
