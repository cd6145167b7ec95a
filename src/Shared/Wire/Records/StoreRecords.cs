namespace Common;

/// <summary>A character comes to a store, or leaves it.</summary>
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

/// <summary>A store offers other goods, named by their place in its list.</summary>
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

/// <summary>A store offers other goods, named by their class.</summary>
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

/// <summary>A character bought something.</summary>
public class BuyMsg : GameMessageData
{
    public int CharacterId, EntityId, GoodsId;

    /// <summary>What it cost.</summary>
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

/// <summary>A character earns money.</summary>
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
