using Common;

namespace Server;

/// <summary>What toys wear, and what is in their bags.</summary>
sealed class Inventory(Match match)
{
    /// <summary>A hat with surprises has one for its wearer every so many seconds.</summary>
    const float SurpriseIntervalSeconds = 20;

    /// <summary>What each could have, and on which link he was told.</summary>
    readonly Dictionary<MatchPlayer, (Link? Link, int[] Items)> reachable = [];

    // ---- worn

    /// <summary>Whether what a toy does and wears lets it put on something more.</summary>
    public static bool CanWear(CharacterEntity toy, AccessoryEntity thing) =>
        MatchActions.CanStart(toy, MyActionType.WearAccessory) && !toy.IsAccessoryDiscard(thing.Info.ClassId);

    /// <summary>Puts something on. What doesn't go with it is laid down.</summary>
    public void Wear(CharacterEntity toy, AccessoryEntity thing)
    {
        foreach (var other in toy.AccessoryList.Select(match.Game.GetEntity).OfType<AccessoryEntity>().ToList())
            if (GivesWay(other, thing)) match.Actions.StopAll(other, MyActionType.AccessoryWeared);

        var cookie = match.Actions.NewCookie();
        var worn = new AccessoryWearedActionEntity { CharacterId = toy.Id, WearCookie = cookie };
        var wears = new WearAccessoryActionEntity { Cookie = cookie, AccessoryId = thing.Id };
        if (!match.Actions.StartAll((thing, worn), (toy, wears))) return;
        if (thing is AccessoryActionListEntity { AccessoryActionListInfo.ActionIds: { Count: > 0 } surprises })
            ScheduleSurprise(toy, thing, worn, surprises);
    }

    static bool GivesWay(AccessoryEntity worn, AccessoryEntity next) =>
        AccessoryMutexManager.Instance.GetBehaviour(worn.Info.ClassId, next.Info.ClassId) == AccessoryMutexBehaviour.Immediate;

    void ScheduleSurprise(CharacterEntity toy, AccessoryEntity hat, ActionEntity worn, List<int> surprises) =>
        match.Scheduler.After(SurpriseIntervalSeconds, "a surprise", () =>
        {
            if (!hat.IsRunning(worn)) return;
            match.Statuses.Start(surprises[Host.Current.Random.Next(surprises.Count)], toy, toy);
            ScheduleSurprise(toy, hat, worn, surprises);
        });

    // ---- in the bag

    /// <summary>What is in a toy's bag, or in one cell of it.</summary>
    List<ItemEntity> ItemsInBag(CharacterEntity toy, int? cell = null)
    {
        var numbers = toy.Bag.Values.Where(place => cell == null || place.Index == cell).SelectMany(place => place.Entities);
        return [.. numbers.Select(match.Game.GetEntity).OfType<ItemEntity>()];
    }

    /// <summary>Takes something out of a bag, which lays it down.</summary>
    void RemoveFromBag(ItemEntity item) => match.Actions.StopAll(item, MyActionType.EntityInBag);

    /// <summary>A doll is carried also where nobody has a bag.</summary>
    public bool HasRoom(CharacterEntity toy, ItemEntity item) =>
        (match.Game.Info.HasBag || item is ItemSubstitueEntity) && toy.FindBagIndex(item) >= 0;

    /// <summary>Puts something into a toy's bag.</summary>
    public void AddToBag(CharacterEntity toy, ItemEntity item) => AddToBag(toy, item, toy.FindBagIndex(item));

    bool AddToBag(CharacterEntity toy, ItemEntity item, int cell) =>
        match.Actions.Start(item, new InBagActionEntity { CharacterId = toy.Id, BagIndex = cell });

    /// <summary>
    /// What is at the feet of somebody with a full bag goes in only by hand: his client is told what he could have, and what no longer.
    /// </summary>
    public void Step()
    {
        if (!match.Game.Info.HasBag) return;
        foreach (var player in match.Seats.People)
        {
            if (player is not { HasJoined: true, Link: { } link }) continue;
            var (told, known) = reachable.GetValueOrDefault(player);
            int[] before = told == link ? known : [];
            int[] now = player.Character is { Health: > 0 } toy ? [.. match.Items.LeftFor(toy).Select(item => item.Id)] : [];
            foreach (var id in now.Except(before)) match.Send(player, MsgType.GAME_BAG_PICKABLE_ADD, new GameIntMsg { Val = id });
            foreach (var id in before.Except(now)) match.Send(player, MsgType.GAME_BAG_PICKABLE_REMOVE, new GameIntMsg { Val = id });
            reachable[player] = (link, now);
        }
    }

    /// <summary>Puts something into a cell that lies at a toy's feet. What doesn't go with it is laid down.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Pick(CharacterEntity toy, int cell, int id)
    {
        if (cell is < 0 or >= Const.BAG_CAPACITY) return ErrCode.ERR_INVALID_DATA;
        if (!match.Game.Info.HasBag) return ErrCode.ENTITY_NOT_IN_BAG_PICKABLE;
        var item = match.Items.LeftFor(toy).FirstOrDefault(item => item.Id == id);
        if (item == null) return ErrCode.ENTITY_NOT_IN_BAG_PICKABLE;

        var inside = ItemsInBag(toy, cell);
        var isSame = item.ItemInfo.Overlay && inside.FirstOrDefault()?.Info == item.Info;
        if (!isSame) inside.ForEach(RemoveFromBag);
        return AddToBag(toy, item, cell) ? 0 : ErrCode.ACTION_DISCARD;
    }

    /// <summary>Uses what lies longest in a cell.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Use(CharacterEntity toy, int cell)
    {
        if (match.Game.GetEntity(toy.SelectInBag(cell)) is not ItemEntity { Amount: > 0 } item) return ErrCode.BAG_CELL_EMPTY;
        if (item is ItemSubstitueEntity) return ErrCode.ACTION_DISCARD;
        var refusal = Begin(toy, item);
        if (refusal == 0) match.Items.Use(toy, item);
        return refusal;
    }

    /// <summary>Begins the skill of an item, or looks whether the toy could use it now.</summary>
    int Begin(CharacterEntity toy, ItemEntity item)
    {
        if (item is ItemSourceSkillEntity { ItemSkillInfo.SkillId: var skill }) return match.Buttons.StartAutoAimed(toy, skill, toy.Rot);
        return MatchActions.CanStart(toy, item.ItemInfo.TouchAction) ? 0 : ErrCode.ACTION_DISCARD;
    }

    /// <summary>Takes what lies longest in a cell out of it and lays it down.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Drop(CharacterEntity toy, int cell)
    {
        if (match.Game.GetEntity(toy.SelectInBag(cell)) is not ItemEntity item) return ErrCode.BAG_CELL_EMPTY;
        RemoveFromBag(item);
        return 0;
    }

    /// <summary>
    /// Lets a doll fall over in a toy's place, if there is one in the bag. Nobody can fall into a hole for somebody else.
    /// </summary>
    public bool TryUseDoll(CharacterEntity toy)
    {
        const float Shown = 2, Rest = 0.5f;
        if (toy.IsRunning(MyActionType.Fall)) return false;
        var doll = ItemsInBag(toy).OfType<ItemSubstitueEntity>().FirstOrDefault();
        if (doll == null) return false;

        doll.Amount = 0;
        RemoveFromBag(doll);
        match.Scheduler.After(Shown, "a doll that has fallen over", () => match.Remove(doll));
        match.Actions.Start(toy, new ReliveActionEntity { HpPercent = Rest, ExpPercent = 1 });
        match.Knockouts.GrantSpawnProtection(toy);
        return true;
    }

    /// <summary>Whoever is knocked out or leaves has nothing in his bag any more.</summary>
    public void EmptyBag(CharacterEntity toy)
    {
        foreach (var item in ItemsInBag(toy))
        {
            if (Host.Current.Random.NextSingle() < match.Game.Info.BagDieDropPercent) RemoveFromBag(item);
            else match.Remove(item);
        }
    }
}
