namespace Common;

/// <summary>Sent when a character enters or leaves a store.</summary>
public class StoreMenuMsg : GameMessageData
{
    public int CharacterId, StoreId;
    public List<int> GoodsList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref StoreId);
        w.List(ref GoodsList, Codecs.Int32);
    }
}

/// <summary>Sent when a store changes its offer, which is given by its index in the store's list of goods.</summary>
public class StoreUpdateGoodsMsg : GameMessageData
{
    public int EntityId, GoodsIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Int32(ref GoodsIndex);
    }
}

/// <summary>Sent when a store changes its offer, which is given by its class.</summary>
public class StoreInTypeUpdateGoodsMsg : GameMessageData
{
    public int EntityId, GoodsId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Int32(ref GoodsId);
    }
}

/// <summary>Sent when a character buys something.</summary>
public class BuyMsg : GameMessageData
{
    public int CharacterId, EntityId, GoodsId;

    /// <summary>The price.</summary>
    public int Money;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref EntityId);
        w.Int32(ref GoodsId);
        w.Int32(ref Money);
    }
}

/// <summary>Sent when a character earns money or, with a negative amount, loses it.</summary>
public class AddMoneyMsg : GameMessageData
{
    public int Money, EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Money);
        w.Int32(ref EntityId);
    }
}
