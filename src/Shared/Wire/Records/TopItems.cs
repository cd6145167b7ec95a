/*
 * Carries one leaderboard entry, passing its board type as a byte and then its player id.
 */
namespace Common;

public enum TopType { Rank }

/// <summary>An entry of a leaderboard.</summary>
public class TopItem : MySerializable
{
    public TopType TopType;
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref TopType);
        w.Int32(ref PlayerId);
    }
}
