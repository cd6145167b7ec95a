namespace Common;

/// <summary>A store that offers anything from a catalogue.</summary>
public class AutoStoreInTypeEntity : AutoStoreEntity
{
    /// <summary>ClassId of the current offer; 0 for none.</summary>
    public int GoodsClassId;

    public AutoStoreInTypeInfo AutoStoreInTypeInfo => (AutoStoreInTypeInfo)Info;

    public override int OfferedClassId => GoodsClassId;

    public override void Sell() => GoodsClassId = 0;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GoodsClassId);
    }
}
