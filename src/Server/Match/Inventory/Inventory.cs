using Common;

namespace Server;

/// <summary>Accessories worn by toys, and the contents of their bags.</summary>
sealed class Inventory(Match match)
{
    /// <summary>Interval at which a surprise hat applies a random status to its wearer.</summary>
    const float SurpriseIntervalSeconds = 20;

    /// <summary>
    /// Items that each client shows as available, and the connection on which they were sent. After a reconnect, they are sent again.
    /// </summary>
    readonly Dictionary<MatchPlayer, (Link? Link, int[] Items)> offeredItems = [];

    // ---- accessories

    /// <summary>Whether a toy's running actions and worn accessories allow it to put on another accessory.</summary>
    public static bool CanWear(CharacterEntity toy, AccessoryEntity accessory) =>
        MatchActions.CanStart(toy, MyActionType.WearAccessory) && !toy.IsAccessoryDiscard(accessory.Info.ClassId);

    /// <summary>Puts an accessory on a toy. Worn accessories that are incompatible with it are dropped.</summary>
    public void Wear(CharacterEntity toy, AccessoryEntity accessory)
    {
        foreach (var other in toy.AccessoryList.Select(match.Game.GetEntity).OfType<AccessoryEntity>().ToList())
            if (IsReplacedBy(other, accessory)) match.Actions.StopAll(other, MyActionType.AccessoryWeared);

        var cookie = match.Actions.NewCookie();
        var wornAction = new AccessoryWearedActionEntity { CharacterId = toy.Id, WearCookie = cookie };
        var wearAction = new WearAccessoryActionEntity { Cookie = cookie, AccessoryId = accessory.Id };
        if (!match.Actions.StartAll((accessory, wornAction), (toy, wearAction))) return;
        if (accessory is AccessoryActionListEntity { AccessoryActionListInfo.ActionIds: { Count: > 0 } statusIds })
            ScheduleSurprise(toy, accessory, wornAction, statusIds);
    }

    static bool IsReplacedBy(AccessoryEntity worn, AccessoryEntity replacement) =>
        AccessoryMutexManager.Instance.GetBehaviour(worn.Info.ClassId, replacement.Info.ClassId) == AccessoryMutexBehaviour.Immediate;

    void ScheduleSurprise(CharacterEntity toy, AccessoryEntity hat, ActionEntity wornAction, List<int> statusIds) =>
        match.Scheduler.After(SurpriseIntervalSeconds, "effect of a surprise hat", () =>
        {
            if (!hat.IsRunning(wornAction)) return;
            match.Statuses.Start(statusIds[Host.Current.Random.Next(statusIds.Count)], toy, toy);
            ScheduleSurprise(toy, hat, wornAction, statusIds);
        });

    // ---- bag

    /// <summary>Returns the items in a toy's bag, or in one of its cells.</summary>
    List<ItemEntity> GetItemsInBag(CharacterEntity toy, int? cell = null)
    {
        var ids = toy.Bag.Values.Where(slot => cell == null || slot.Index == cell).SelectMany(slot => slot.Entities);
        return [.. ids.Select(match.Game.GetEntity).OfType<ItemEntity>()];
    }

    /// <summary>Takes an item out of its bag, which drops it on the ground.</summary>
    void RemoveFromBag(ItemEntity item) => match.Actions.StopAll(item, MyActionType.EntityInBag);

    /// <summary>Whether an item fits into a toy's bag. Dolls can be carried even in modes without bags.</summary>
    public bool HasRoom(CharacterEntity toy, ItemEntity item) =>
        (match.Game.Info.HasBag || item is ItemSubstitueEntity) && toy.FindBagIndex(item) >= 0;

    /// <summary>Puts an item into the first suitable cell of a toy's bag.</summary>
    public void AddToBag(CharacterEntity toy, ItemEntity item) => AddToBag(toy, item, toy.FindBagIndex(item));

    bool AddToBag(CharacterEntity toy, ItemEntity item, int cell) =>
        match.Actions.Start(item, new InBagActionEntity { CharacterId = toy.Id, BagIndex = cell });

    /// <summary>
    /// Tells players which items at their feet they can, or can no longer, put into their full bag by hand. Items for which there is room
    /// are picked up automatically.
    /// </summary>
    public void Step()
    {
        if (!match.Game.Info.HasBag) return;
        foreach (var player in match.Seats.People)
        {
            if (player is not { HasJoined: true, Link: { } link }) continue;
            var (lastLink, lastItems) = offeredItems.GetValueOrDefault(player);
            int[] previous = lastLink == link ? lastItems : [];
            int[] current = player.Character is { Health: > 0 } toy ? [.. match.Items.FindBagItemsNear(toy).Select(item => item.Id)] : [];
            foreach (var id in current.Except(previous)) match.Send(player, MsgType.GAME_BAG_PICKABLE_ADD, new GameIntMsg { Val = id });
            foreach (var id in previous.Except(current)) match.Send(player, MsgType.GAME_BAG_PICKABLE_REMOVE, new GameIntMsg { Val = id });
            offeredItems[player] = (link, current);
        }
    }

    /// <summary>
    /// Puts an item at the toy's feet into a bag cell. Whatever is in the cell is dropped, unless the item stacks with it.
    /// </summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int PickIntoCell(CharacterEntity toy, int cell, int id)
    {
        if (cell is < 0 or >= Const.BAG_CAPACITY) return ErrCode.ERR_INVALID_DATA;
        if (!match.Game.Info.HasBag) return ErrCode.ENTITY_NOT_IN_BAG_PICKABLE;
        var item = match.Items.FindBagItemsNear(toy).FirstOrDefault(item => item.Id == id);
        if (item == null) return ErrCode.ENTITY_NOT_IN_BAG_PICKABLE;

        var contents = GetItemsInBag(toy, cell);
        var canStack = item.ItemInfo.Overlay && contents.FirstOrDefault()?.Info == item.Info;
        if (!canStack) contents.ForEach(RemoveFromBag);
        return AddToBag(toy, item, cell) ? 0 : ErrCode.ACTION_DISCARD;
    }

    /// <summary>Uses the oldest item in a bag cell.</summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Use(CharacterEntity toy, int cell)
    {
        if (match.Game.GetEntity(toy.SelectInBag(cell)) is not ItemEntity { Amount: > 0 } item) return ErrCode.BAG_CELL_EMPTY;
        if (item is ItemSubstitueEntity) return ErrCode.ACTION_DISCARD;
        var errorCode = Begin(toy, item);
        if (errorCode == 0) match.Items.Use(toy, item);
        return errorCode;
    }

    /// <summary>Starts the skill of an item. If the item has none, only checks whether the toy could use it now.</summary>
    int Begin(CharacterEntity toy, ItemEntity item)
    {
        if (item is ItemSourceSkillEntity { ItemSkillInfo.SkillId: var skill }) return match.Buttons.StartAutoAimed(toy, skill, toy.Rot);
        if (item is ItemBagActionEntity { BagActionInfo.ActionId: var status } && !IsUseful(status, toy)) return ErrCode.ACTION_DISCARD;
        return MatchActions.CanStart(toy, item.ItemInfo.TouchAction) ? 0 : ErrCode.ACTION_DISCARD;
    }

    /// <summary>
    /// Whether an item that starts a status wouldn't be wasted. A running status of the same kind would end without its effect, and toys with
    /// full health can't be healed.
    /// </summary>
    bool IsUseful(int status, CharacterEntity toy)
    {
        var heals = StatusCatalogue.Instance.GetStatusInfo(status) is { Damage: < 0 };
        return match.Statuses.Find(toy, status) == null && !(heals && toy.Hp >= CharacterEntity.FullHp);
    }

    /// <summary>Drops the oldest item in a bag cell.</summary>
    /// <returns>0 on success, otherwise an error code.</returns>
    public int Drop(CharacterEntity toy, int cell)
    {
        if (match.Game.GetEntity(toy.SelectInBag(cell)) is not ItemEntity item) return ErrCode.BAG_CELL_EMPTY;
        RemoveFromBag(item);
        return 0;
    }

    /// <summary>
    /// Saves a toy from being knocked out by using up a doll from its bag, if there is one. Dolls don't help against falling into a hole.
    /// </summary>
    public bool TryUseDoll(CharacterEntity toy)
    {
        const float DespawnSeconds = 2, HpFraction = 0.5f;
        if (toy.IsRunning(MyActionType.Fall)) return false;
        var doll = GetItemsInBag(toy).OfType<ItemSubstitueEntity>().FirstOrDefault();
        if (doll == null) return false;

        doll.Amount = 0;
        RemoveFromBag(doll);
        match.Scheduler.After(DespawnSeconds, "removal of a used doll", () => match.Remove(doll));
        match.Actions.Start(toy, new ReliveActionEntity { HpPercent = HpFraction, ExpPercent = 1 });
        match.Knockouts.GrantSpawnProtection(toy);
        return true;
    }

    /// <summary>Empties the bag of a toy that is knocked out or leaves the match. Each item is dropped or destroyed at random.</summary>
    public void EmptyBag(CharacterEntity toy)
    {
        foreach (var item in GetItemsInBag(toy))
        {
            if (Host.Current.Random.NextSingle() < match.Game.Info.BagDieDropPercent) RemoveFromBag(item);
            else match.Remove(item);
        }
    }
}
