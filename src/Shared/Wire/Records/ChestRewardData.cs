namespace Common;

public sealed class ChestRewardData : MySerializable
{
    public int Id;

    /// <summary>Money that the player gets instead of a reward that they own already; 0 if they get the reward itself.</summary>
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
