/*
 * Applies purchases, changes of money and changes of a store's goods, and opens or closes the
 * store menu. A purchase touches both sides: the store hands over the goods and the character's
 * entity pays the amount given in the message. Changes of goods share StoreGoods.Update, which
 * finds the store, lets the handler set the one field that differs, and then refreshes the
 * display.
 */
using Common;

namespace Client;

// Marbles and purchases.

/// <summary>Applies a purchase by any character.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_BUY)]
public sealed class MsgBuy : MsgGameBase<BuyMsg>
{
    protected override void DoMessage(BuyMsg msg)
    {
        var character = Objects.Find<MyCharacter>(msg.CharacterId);
        var store = Objects.Find<Store>(msg.EntityId);
        // Both must exist before anything is changed, so a purchase is never half applied for lack
        // of one. If both are missing, only the character is logged.
        if (character == null) LogUtils.Error($"MsgBuy, character not exist, id: {msg.CharacterId}");
        else if (store == null) LogUtils.Error($"MsgBuy, store not exist, id: {msg.EntityId}");
        else
        {
            (store.myEntity as StoreEntity)?.Sell();
            store.Buy(character, msg.GoodsId);
            // The price comes from the message and isn't worked out from the goods: with 500
            // marbles and a price of 120, 380 remain.
            character.myCharacterEntity!.Money -= msg.Money;
        }
    }
}

/// <summary>Adds marbles to a character; a negative amount removes them.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_ADD_MONEY)]
public sealed class MsgAddMoney : MsgGameBase<AddMoneyMsg>
{
    /// <summary>
    /// The amount is signed: 300 marbles and an amount of -50 leave 250. The id must belong to a
    /// character, as the cast rejects other entities.
    /// </summary>
    protected override void DoMessage(AddMoneyMsg msg) => ((CharacterEntity)Game.GetEntity(msg.EntityId)!).Money += msg.Money;
}

[MessageHandler(MessageSource.Game, MsgType.GAME_ENTER_STORE)]
public sealed class MsgEnterStore : MsgGameBase<StoreMenuMsg>
{
    protected override void DoMessage(StoreMenuMsg msg)
    {
        // Opens the menu only for this player's own character; when somebody else enters a store,
        // nothing happens here.
        if (msg.CharacterId == MeManager.MainCharacterEntity!.Id) Objects.Find<ManualStore>(msg.StoreId)!.EnterStore(msg.GoodsList);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_LEAVE_STORE)]
public sealed class MsgLeaveStore : MsgGameBase<StoreMenuMsg>
{
    protected override void DoMessage(StoreMenuMsg msg) => Objects.Find<ManualStore>(msg.StoreId)!.LeaveStore();
}

[MessageHandler(MessageSource.Game, MsgType.GAME_STORE_UPDATE_GOODS)]
public sealed class MsgStoreUpdateGoods : MsgGameBase<StoreUpdateGoodsMsg>
{
    protected override void DoMessage(StoreUpdateGoodsMsg msg) =>
        StoreGoods.Update<AutoStore>(nameof(MsgStoreUpdateGoods), msg.EntityId, store => store.myStoreEntity!.GoodsIndex = msg.GoodsIndex);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_STORE_IN_TYPE_UPDATE_GOODS)]
public sealed class MsgStoreInTypeUpdateGoods : MsgGameBase<StoreInTypeUpdateGoodsMsg>
{
    /// <summary>
    /// This kind of store is told the class id of its goods, whereas the handler above sets an
    /// index.
    /// </summary>
    protected override void DoMessage(StoreInTypeUpdateGoodsMsg msg) =>
        StoreGoods.Update<AutoStoreInType>(nameof(MsgStoreInTypeUpdateGoods), msg.EntityId,
            store => store.myStoreInTypeEntity!.GoodsClassId = msg.GoodsId);
}

static class StoreGoods
{
    /// <summary>
    /// The handler's name is used only in the error message. If the store is missing, the change is
    /// never called.
    /// </summary>
    public static void Update<T>(string handler, int storeId, Action<T> change) where T : AutoStore
    {
        if (GameObjectManager.Instance!.Find<T>(storeId) is not { } store)
        {
            LogUtils.Error($"{handler}, store not exist, id: {storeId}");
            return;
        }
        // The change must come before ShowGoods, which would otherwise show the store with its
        // previous goods.
        change(store);
        store.ShowGoods();
    }
}
