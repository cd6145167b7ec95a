namespace Common;

/// <summary>A store that sells goods for the marbles of the match.</summary>
public abstract class StoreEntity : GameEntity
{
    public StoreInfo StoreInfo => (StoreInfo)Info;

    /// <summary>Returns 0 if a character can buy the goods, otherwise an <see cref="ErrCode"/>.</summary>
    public virtual int CanBuy(CharacterEntity character, int goodsId)
    {
        if (StoreInfo.EntityIdList.Count > 0 && !StoreInfo.EntityIdList.Contains(goodsId)) return ErrCode.GOODS_NOT_FOUND;
        if (GameEntityManager.Instance.GetEntityInfo(goodsId) == null) return ErrCode.GOODS_NOT_FOUND;
        if (StoreInfo.Faction >= 0 && StoreInfo.Faction != character.Faction) return ErrCode.FACTION_ERROR;
        return character.Money < GetPrice(goodsId) ? ErrCode.MONEY_NOT_ENOUPH : 0;
    }

    /// <summary>Called after a purchase, on both server and client.</summary>
    public virtual void Sell() { }

    public virtual int GetPrice(int goodsId)
    {
        var prices = StoreInfo.EntityPriceList;
        var index = StoreInfo.EntityIdList.IndexOf(goodsId);
        if (index >= 0 && index < prices.Count && prices[index] >= 0) return prices[index];
        return GameEntityManager.Instance.GetEntityInfo(goodsId)?.Price ?? 0;
    }
}
