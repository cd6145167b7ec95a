using Common;

namespace Server;

/// <summary>
/// Handles the stores of a map. Some offer one thing at a time, which a toy buys by standing there for a moment; running past buys nothing.
/// Others open a menu for the player of a toy that stands there.
/// </summary>
sealed class Stores(Match match)
{
    const float BuyDelaySeconds = 0.5f;

    /// <summary>
    /// Seconds until a store has new goods after a sale. Stores that choose from a catalogue take longer outside the shopping phases.
    /// </summary>
    const float RestockSeconds = 2;

    readonly List<AutoStoreEntity> stores = [.. match.Game.GetEntities<AutoStoreEntity>()];
    readonly Dictionary<CharacterEntity, (AutoStoreEntity Store, long Since)> customers = [];

    /// <summary>
    /// Toys of players that have bought something and haven't moved since. They get no more for now, because the player may not want what the
    /// store offers next.
    /// </summary>
    readonly HashSet<CharacterEntity> servedCustomers = [];

    /// <summary>Index of the next goods in each store that goes through a list, and the time when they appear.</summary>
    readonly Dictionary<AutoStoreEntity, (int Index, long At)> nextGoods = [];
    readonly List<ManualStoreEntity> menuStores = [.. match.Game.GetEntities<ManualStoreEntity>()];

    /// <summary>Toys whose player sees a menu, with the connection on which it was opened.</summary>
    readonly Dictionary<CharacterEntity, (ManualStoreEntity Store, Link? Link)> openMenus = [];

    /// <summary>Statuses from items that toys have bought before the round. They start again with the round.</summary>
    readonly HashSet<(CharacterEntity Toy, int Status)> boughtStatuses = [];

    public void Step()
    {
        if (boughtStatuses.Count > 0 && !match.Rules.IsPeace) RestartBoughtStatuses();
        if (menuStores.Count > 0) ShowMenus();
        if (menuStores.Count > 0 && match.Rules.IsPeace) ServeRobots();
        if (stores.Count == 0) return;
        foreach (var store in stores)
            if (store is not AutoStoreInTypeEntity && match.Scheduler.Now >= nextGoods.GetValueOrDefault(store).At) ShowNextGoods(store);
        foreach (var toy in match.Game.GetEntities<CharacterEntity>().ToList())
        {
            var isStanding = IsStanding(toy);
            if (!isStanding) servedCustomers.Remove(toy);
            var isCustomer = isStanding && !servedCustomers.Contains(toy);
            var store = isCustomer ? stores.Find(store => Touches(toy, store) && CanBuy(toy, store)) : null;
            var visit = customers.GetValueOrDefault(toy);
            if (store == null) customers.Remove(toy);
            else if (visit.Store != store) customers[toy] = (store, match.Scheduler.Now);
            else if (match.Scheduler.SecondsSince(visit.Since) >= BuyDelaySeconds) Sell(toy, store);
        }
    }

    /// <summary>Restocks all stores that choose their goods from a catalogue.</summary>
    public void Refresh()
    {
        foreach (var store in stores.OfType<AutoStoreInTypeEntity>()) Restock(store);
    }

    /// <summary>Returns the stores where a robot would buy something. It doesn't look for a spare weapon.</summary>
    public IEnumerable<StoreEntity> FindStoresFor(CharacterEntity toy) =>
    [
        .. stores.Where(store => CanBuy(toy, store) && (toy.Weapon < 1 || !IsWeapon(store.OfferedClassId))),
        .. menuStores.Where(menu => FindUsefulGoods(toy, menu).Any()),
    ];

    static bool IsWeapon(int goods) => GameEntityManager.Instance.GetEntityInfo(goods) is WeaponInfo;

    /// <summary>Returns what a robot would buy from a menu: a weapon for its empty hand, or an accessory that it doesn't have.</summary>
    static IEnumerable<int> FindUsefulGoods(CharacterEntity toy, ManualStoreEntity menu) =>
        menu.StoreInfo.EntityIdList.Where(goods => menu.CanBuy(toy, goods) == 0 && Lacks(toy, goods));

    static bool Lacks(CharacterEntity toy, int goods) => GameEntityManager.Instance.GetEntityInfo(goods) switch
    {
        WeaponInfo => toy.Weapon < 1,
        AccessoryInfo => !toy.AccessoryList.Exists(id => toy.Game?.GetEntity(id)?.Info.ClassId == goods),
        _ => false,
    };

    /// <summary>Sells goods to robots, which need no menu.</summary>
    void ServeRobots()
    {
        foreach (var player in match.Seats.Players)
        {
            if (!player.IsRobot || player.Character is not { } toy || !IsStanding(toy)) continue;
            if (menuStores.Find(menu => Touches(toy, menu)) is not { } menu) continue;
            int[] useful = [.. FindUsefulGoods(toy, menu)];
            if (useful.Length == 0) continue;
            var chosen = Host.Current.Random.GetItems(useful, 1)[0];
            Sell(toy, menu, chosen, menu.GetPrice(chosen));
        }
    }

    void ShowMenus()
    {
        foreach (var player in match.Seats.People)
        {
            if (player.Character is not { } toy) continue;
            if (openMenus.TryGetValue(toy, out var openMenu) && openMenu.Link != player.Link) openMenus.Remove(toy);
            var openStore = openMenus.GetValueOrDefault(toy).Store;
            var nearStore = toy.Health > 0 ? menuStores.Find(menu => Touches(toy, menu)) : null;
            if (openStore == nearStore || nearStore != null && !IsStanding(toy)) continue;
            if (openStore != null)
                match.Send(player, MsgType.GAME_LEAVE_STORE, new StoreMenuMsg { CharacterId = toy.Id, StoreId = openStore.Id });
            if (nearStore == null) openMenus.Remove(toy);
            else
            {
                openMenus[toy] = (nearStore, player.Link);
                match.Send(player, MsgType.GAME_ENTER_STORE, new StoreMenuMsg
                {
                    CharacterId = toy.Id, StoreId = nearStore.Id, GoodsList = [.. nearStore.StoreInfo.EntityIdList],
                });
            }
        }
    }

    /// <summary>Buys something from the menu that is open for a toy.</summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Buy(CharacterEntity toy, int storeId, int goods)
    {
        if (openMenus.GetValueOrDefault(toy).Store is not { } store || store.Id != storeId) return ErrCode.PLAYER_NOT_IN_STORE;
        if (store.CanBuy(toy, goods) is > 0 and var errorCode) return errorCode;
        if (GameEntityManager.Instance.GetEntityInfo(goods) is ItemActionInfo snack && HasEffectOf(snack, toy)) return ErrCode.ACTION_DISCARD;
        Sell(toy, store, goods, store.GetPrice(goods));
        return 0;
    }

    static bool IsStanding(CharacterEntity toy) => toy.Health > 0 && !toy.IsRunning(MyActionType.Move);

    static bool Touches(CharacterEntity toy, StoreEntity store) => store.Reaches(store.StoreInfo.PhyInfo, toy);

    /// <summary>
    /// Whether a toy can buy what a store offers. Weapons need an empty hand or room for a spare weapon, and toys with full health can't buy
    /// healing items.
    /// </summary>
    bool CanBuy(CharacterEntity toy, AutoStoreEntity store)
    {
        if (store.OfferedClassId < 1 || !store.CanBuy(toy)) return false;
        return GameEntityManager.Instance.GetEntityInfo(store.OfferedClassId) switch
        {
            WeaponInfo => toy.Weapon < 1 || match.Holding.HasSpareSlot(toy),
            AccessoryInfo => !toy.IsAccessoryDiscard(store.OfferedClassId),
            ItemPassiveBuffInfo { Hp: > 0, Exp: 0, HpToExp: false } => toy.Hp < CharacterEntity.FullHp,
            ItemActionInfo snack => !HasEffectOf(snack, toy),
            _ => true,
        };
    }

    /// <summary>Whether a toy has already bought the same snack, and another one would bring it nothing.</summary>
    bool HasEffectOf(ItemActionInfo snack, CharacterEntity toy) =>
        snack.ActionList.All(status => boughtStatuses.Contains((toy, status)) || match.Statuses.Find(toy, status) != null);

    void Sell(CharacterEntity toy, AutoStoreEntity stand)
    {
        if (stand.GetPrice() > 0 && match.Seats.FindPlayer(toy) is { IsRobot: false }) servedCustomers.Add(toy);
        Sell(toy, stand, stand.OfferedClassId, stand.GetPrice());
        if (stand is not AutoStoreInTypeEntity store)
        {
            nextGoods[stand] = nextGoods[stand] with { At = match.Scheduler.TimeAfter(RestockSeconds) };
            return;
        }
        var delay = match.Rules.IsPeace ? RestockSeconds : store.AutoStoreInfo.RefreshInterval;
        match.Scheduler.After(delay, "restocking of a store", () =>
        {
            if (store.GoodsClassId == 0) Restock(store);
        });
    }

    void Sell(CharacterEntity toy, StoreEntity store, int goods, int price)
    {
        store.Sell();
        toy.Money -= price;
        match.Broadcast(MsgType.GAME_BUY, new BuyMsg { CharacterId = toy.Id, EntityId = store.Id, GoodsId = goods, Money = price });
        Deliver(toy, goods);
    }

    /// <summary>Gives a toy what it has bought. Traps for enemies are left on the floor instead.</summary>
    void Deliver(CharacterEntity toy, int goods)
    {
        if (EntityFactory.Create(match.Game, goods, toy.Pos, toy.Rot) is not ActingEntity entity) return;
        if (entity is ItemEntity item) item.SourceInfo = StatusSystem.ToSourceInfo(toy);
        match.Add(entity);
        if (entity is WeaponEntity weapon)
        {
            // The weapon in the toy's hand becomes the spare one. If there is no room for it, the toy drops it.
            if (match.Holding.HasSpareSlot(toy)) match.Holding.Switch(toy);
            match.Holding.Equip(toy, weapon);
        }
        else if (entity is not ItemEntity { ItemInfo.TouchType: ItemTouchType.Enermy }) match.Items.Touch(toy, entity);
        if (match.Rules.IsPeace && entity is ItemActionEntity { ItemActionInfo.ActionList: var statuses })
            boughtStatuses.UnionWith(statuses.Select(status => (toy, status)));
    }

    /// <summary>Most statuses would be over before the fight in which the toy needs them.</summary>
    void RestartBoughtStatuses()
    {
        foreach (var (toy, status) in boughtStatuses)
            if (match.Game.HasEntity(toy.Id)) match.Statuses.Start(status, toy, toy);
        boughtStatuses.Clear();
    }

    /// <summary>Shows the next goods of the list, even if nobody has bought the last ones.</summary>
    void ShowNextGoods(AutoStoreEntity stand)
    {
        stand.GoodsIndex = nextGoods.GetValueOrDefault(stand).Index;
        var nextIndex = (stand.GoodsIndex + 1) % stand.StoreInfo.EntityIdList.Count;
        nextGoods[stand] = (nextIndex, match.Scheduler.TimeAfter(stand.AutoStoreInfo.RefreshInterval));
        match.Broadcast(MsgType.GAME_STORE_UPDATE_GOODS, new StoreUpdateGoodsMsg { EntityId = stand.Id, GoodsIndex = stand.GoodsIndex });
    }

    void Restock(AutoStoreInTypeEntity store)
    {
        var info = store.AutoStoreInTypeInfo;
        var goods = EntityWeightManager.Instance.Select(info.Catalog, match.Rules.GetGoodsWeightSuffix(store), match.Seats.MedianRank);
        store.GoodsClassId = Math.Max(0, goods);
        var message = new StoreInTypeUpdateGoodsMsg { EntityId = store.Id, GoodsId = store.GoodsClassId };
        match.Broadcast(MsgType.GAME_STORE_IN_TYPE_UPDATE_GOODS, message);
    }
}
