namespace Common;

/// <summary>A reward from a chest.</summary>
public sealed class ChestRewardData : MySerializable
{
    public int Id;

    /// <summary>When above 0, this amount is given in place of the reward, which the player has already.</summary>
    public int Agiotage;

    public PlayerItemType ItemType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Id);
        w.UInt16(ref Agiotage);
        w.Byte(ref ItemType);
    }
}
