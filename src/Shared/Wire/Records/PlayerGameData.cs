namespace Common;

/// <summary>What a player has done in a mode so far.</summary>
public sealed class PlayerGameData : MySerializable
{
    public int GameClassId, PlayCount, WinCount, MVPCount;

    /// <summary>How often he finished at each place.</summary>
    public int[] RankCount = new int[12];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameClassId);
        w.Int32(ref PlayCount);
        w.Int32(ref WinCount);
        w.Int32(ref MVPCount);
        var places = w.Count(RankCount.Length, CollectionOptions.CountAsByte);
        for (var i = 0; i < places; i++)
        {
            var beyond = 0;
            w.Int32(ref i < RankCount.Length ? ref RankCount[i] : ref beyond);
        }
    }
}
