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

/// <summary>A store with a menu.</summary>
public class ManualStoreEntity : StoreEntity
{
    public ManualStoreInfo ManualStoreInfo => (ManualStoreInfo)Info;

    public override int CanBuy(CharacterEntity character, int goodsId)
    {
        if (character.IsRunning(MyActionType.Disable) || character.IsRunning(MyActionType.AppearAnimation)) return ErrCode.ACTION_DISCARD;
        if (!Serves(character.Faction)) return ErrCode.FACTION_ERROR;
        if (GameEntityManager.Instance.GetEntityInfo(goodsId) is AccessoryInfo && character.IsAccessoryDiscard(goodsId))
            return ErrCode.ACCESSORY_DISCARD;
        return base.CanBuy(character, goodsId);
    }

    bool Serves(int faction)
    {
        var role = ManualStoreInfo.RoleType;
        if (role == RoleType.None) return StoreInfo.Faction < 0 || StoreInfo.Faction == faction;
        // Only the bomb mode has roles. In other modes, nobody can buy from a store that requires one.
        return (Game as GameTeamC4)?.GetRoleType(faction) == role;
    }
}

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
