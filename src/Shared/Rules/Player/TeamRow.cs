namespace Common;

/// <summary>The seats of one side of a team.</summary>
public sealed class TeamRow : MySerializable
{
    /// <summary>The number of seats.</summary>
    public int PlayerCount;

    public int Faction;

    /// <summary>The members by seat. Seats are counted from 0.</summary>
    public Dictionary<int, TeamPlayerInfo?> PlayerDict = [];

    public bool IsFull => PlayerDict.Count >= PlayerCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref PlayerCount);
        w.SByte(ref Faction);
        w.Dict(ref PlayerDict, Codecs.Int32, Codecs.Record, CollectionOptions.CountAsByte);
    }
}
