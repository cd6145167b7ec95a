/*
 * Asks stores whether a character may buy something and at what price. CanBuy of a manual store
 * answers 0 for yes or an ErrCode, while the automatic stores answer with a bool and take their
 * item from a property set beforehand. Goods and prices come from TestClasses, so a changed price
 * there changes the expected numbers here.
 */
using Common;

namespace WireTests.Model;

public class StoreTests
{
    readonly TestMatch match = new();
    readonly CharacterEntity buyer = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, 1);

    public StoreTests() => buyer.Faction = 1;

    /// <summary>
    /// The shop lists Sword at -1, which means its own price of 7, so 7 coins are enough and 6 are
    /// not. Potion is listed at 0 and is free despite its own price of 4. Hat is listed at 5, which
    /// overrides its own 3, so 4 coins fail.
    /// </summary>
    [Theory]
    [InlineData(TestClasses.Sword, 7, 1, 0)]
    [InlineData(TestClasses.Sword, 6, 1, ErrCode.MONEY_NOT_ENOUPH)]
    [InlineData(TestClasses.Potion, 0, 1, 0)]
    [InlineData(TestClasses.Hat, 4, 1, ErrCode.MONEY_NOT_ENOUPH)]
    [InlineData(TestClasses.Sword, 100, 2, ErrCode.FACTION_ERROR)]
    [InlineData(TestClasses.Mask, 100, 1, ErrCode.GOODS_NOT_FOUND)]
    public void A_store_sells_its_goods_to_its_side_for_their_price(int goods, int coins, int faction, int answer)
    {
        buyer.Money = coins;
        buyer.Faction = faction;
        Assert.Equal(answer, TestClasses.Entity<ManualStoreEntity>(TestClasses.Shop).CanBuy(buyer, goods));
    }

    [Fact]
    public void A_disabled_character_cannot_buy_anything()
    {
        // The potion is free and the faction fits, so the disabling action is the one obstacle
        // left.
        buyer.ActionHandler = new ActionHandlerCharacter { Actions = { new DisableActionEntity() } };
        Assert.Equal(ErrCode.ACTION_DISCARD, TestClasses.Entity<ManualStoreEntity>(TestClasses.Shop).CanBuy(buyer, TestClasses.Potion));
    }

    [Fact]
    public void A_store_sells_no_accessory_that_a_worn_one_excludes()
    {
        var game = new Game { Info = new GameInfo() };
        game.AddEntity(buyer);
        game.AddEntity(TestClasses.Entity<AccessoryEntity>(TestClasses.Hat, 2));
        var store = TestClasses.Entity<ManualStoreEntity>(TestClasses.Shop);
        buyer.Money = 100;
        // Id 2 is the worn hat. Id 9 belongs to no entity in the game and must not upset the
        // check.
        buyer.AccessoryList = [9, 2];
        // The shop does not list Mask either, yet the answer is ACCESSORY_DISCARD and not
        // GOODS_NOT_FOUND, so the exclusion takes precedence.
        Assert.Equal(ErrCode.ACCESSORY_DISCARD, store.CanBuy(buyer, TestClasses.Mask));
        Assert.Equal(0, store.CanBuy(buyer, TestClasses.Hat));
    }

    [Fact]
    public void A_store_for_a_role_sells_only_in_the_bomb_mode()
    {
        buyer.Money = 100;
        var store = TestClasses.Entity<ManualStoreEntity>(TestClasses.CTShop);
        store.Game = new GameTeamNormal();
        Assert.Equal(ErrCode.FACTION_ERROR, store.CanBuy(buyer, TestClasses.Hat));
        var game = new GameTeamC4();
        store.Game = game;
        // Faction 1 starts as T and is refused by the CT store. ExchangeRole makes it CT, and the
        // same purchase then succeeds.
        game.SetRoleFaction(RoleType.T, 1);
        Assert.Equal(ErrCode.FACTION_ERROR, store.CanBuy(buyer, TestClasses.Hat));
        game.ExchangeRole();
        Assert.Equal(0, store.CanBuy(buyer, TestClasses.Hat));
        // This store has no goods list of its own: it sells Hat without listing it but refuses an
        // id that has no class.
        Assert.Equal(ErrCode.GOODS_NOT_FOUND, store.CanBuy(buyer, 999));
    }

    [Fact]
    public void A_store_with_a_single_item_asks_the_price_of_that_item()
    {
        buyer.Money = 5;
        var store = TestClasses.Entity<AutoStoreEntity>(TestClasses.Vending);
        Assert.Equal((7, false), (store.GetPrice(), store.CanBuy(buyer)));
        store.GoodsIndex = 1;
        Assert.Equal((3, true), (store.GetPrice(), store.CanBuy(buyer)));
        // An index outside the goods list means that nothing can be bought; it must not throw.
        store.GoodsIndex = 99;
        Assert.False(store.CanBuy(buyer));

        var typed = TestClasses.Entity<AutoStoreInTypeEntity>(TestClasses.TypedVending);
        // The item is chosen by class id here, and with no price list its own price of 4 applies.
        typed.GoodsClassId = TestClasses.Potion;
        Assert.Equal((4, true), (typed.GetPrice(), typed.CanBuy(buyer)));
    }
}
