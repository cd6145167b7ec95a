namespace Common;

/// <summary>A store that offers one thing at a time.</summary>
public class AutoStoreEntity : StoreEntity
{
    /// <summary>Index of the current offer in the configured list; negative if there is none.</summary>
    public int GoodsIndex;

    public AutoStoreInfo AutoStoreInfo => (AutoStoreInfo)Info;

    /// <summary>ClassId of the current offer; 0 for none.</summary>
    public virtual int OfferedClassId => StoreInfo.EntityIdList.ElementAtOrDefault(GoodsIndex);

    public int GetPrice() => GetPrice(OfferedClassId);

    public override void Sell() => GoodsIndex = -1;

    public virtual bool CanBuy(CharacterEntity character) => CanBuy(character, OfferedClassId) == 0;

    public override void Apply()
    {
        base.Apply();
        WorldObject?.ShowGoods();
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GoodsIndex);
    }
}
