using Common;

namespace Server;

/// <summary>What toys wear, and what is in their bags.</summary>
sealed class Belongings(Match match)
{
    /// <summary>A hat with surprises has one for its wearer every so many seconds.</summary>
    const float Surprise = 20;

    /// <summary>What each could have, and on which link he was told.</summary>
    readonly Dictionary<MatchPlayer, (Link? Link, int[] Items)> reachable = [];

    // ---- worn

    /// <summary>Whether what a toy does and wears lets it put on something more.</summary>
    public static bool CanWear(CharacterEntity toy, AccessoryEntity thing) => Actions.CanStart(toy, MyActionType.WearAccessory) && !toy.IsAccessoryDiscard(thing.Info.ClassId);

    /// <summary>Puts something on. What doesn't go with it is laid down.</summary>
    public void Wear(CharacterEntity toy, AccessoryEntity thing)
    {
        foreach (var worn in toy.AccessoryList.Select(match.Game.GetEntity).OfType<AccessoryEntity>().ToList())
            if (AccessoryMutexManager.Instance.GetBehaviour(worn.Info.ClassId, thing.Info.ClassId) == AccessoryMutexBehaviour.Immediate) match.Actions.StopAll(worn, MyActionType.AccessoryWeared);
        var cookie = match.Actions.NewCookie();
        var wearing = new AccessoryWearedActionEntity { CharacterId = toy.Id, WearCookie = cookie };
        if (!match.Actions.StartAll((thing, wearing), (toy, new WearAccessoryActionEntity { Cookie = cookie, AccessoryId = thing.Id }))) return;
        if (thing is AccessoryActionListEntity { AccessoryActionListInfo.ActionIds: { Count: > 0 } surprises }) Delight(toy, thing, wearing, surprises);
    }

    void Delight(CharacterEntity toy, AccessoryEntity hat, ActionEntity wearing, List<int> surprises) => match.Agenda.In(Surprise, "a surprise", () =>
    {
        if (!hat.ActionHandler!.Actions.Contains(wearing)) return;
        match.Statuses.Start(surprises[Host.Current.Random.Next(surprises.Count)], toy, toy);
        Delight(toy, hat, wearing, surprises);
    });

    // ---- in the bag

    /// <summary>A doll is carried also where nobody has a bag.</summary>
    public bool HasRoom(CharacterEntity toy, ItemEntity item) => (match.Game.Info.HasBag || item is ItemSubstitueEntity) && toy.FindBagIndex(item) >= 0;

    /// <summary>Puts something into a toy's bag.</summary>
    public void Pack(CharacterEntity toy, ItemEntity item) => match.Actions.Start(item, new InBagActionEntity { CharacterId = toy.Id, BagIndex = toy.FindBagIndex(item) });

    /// <summary>What is at the feet of somebody with a full bag goes in only by hand: his client is told what he could have, and what no longer.</summary>
    public void Step()
    {
        if (!match.Game.Info.HasBag) return;
        foreach (var player in match.Seats.People)
        {
            if (player is not { IsHere: true, Link: { } link }) continue;
            var (told, known) = reachable.GetValueOrDefault(player);
            int[] before = told == link ? known : [], now = player.Character is { Health: > 0 } toy ? [.. match.Items.LeftFor(toy).Select(item => item.Id)] : [];
            foreach (var id in now.Except(before)) match.Tell(player, MsgType.GAME_BAG_PICKABLE_ADD, new GameIntMsg { Val = id });
            foreach (var id in before.Except(now)) match.Tell(player, MsgType.GAME_BAG_PICKABLE_REMOVE, new GameIntMsg { Val = id });
            reachable[player] = (link, now);
        }
    }

    /// <summary>Puts something into a cell that lies at a toy's feet. What doesn't go with it is laid down.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Pick(CharacterEntity toy, int cell, int id)
    {
        if (cell is < 0 or >= Const.BAG_CAPACITY) return ErrCode.ERR_INVALID_DATA;
        if (!match.Game.Info.HasBag || match.Items.LeftFor(toy).FirstOrDefault(item => item.Id == id) is not { } item) return ErrCode.ENTITY_NOT_IN_BAG_PICKABLE;
        if (!item.ItemInfo.Overlay || match.Game.GetEntity(toy.SelectInBag(cell))?.Info != item.Info)
            foreach (var other in toy.Bag.GetValueOrDefault(cell)?.Entities.Select(match.Game.GetEntity).ToList() ?? []) match.Actions.StopAll((ItemEntity)other!, MyActionType.EntityInBag);
        return match.Actions.Start(item, new InBagActionEntity { CharacterId = toy.Id, BagIndex = cell }) ? 0 : ErrCode.ACTION_DISCARD;
    }

    /// <summary>Uses what lies longest in a cell.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Use(CharacterEntity toy, int cell)
    {
        if (match.Game.GetEntity(toy.SelectInBag(cell)) is not ItemEntity { Amount: > 0 } item) return ErrCode.BAG_CELL_EMPTY;
        if (item is ItemSubstitueEntity) return ErrCode.ACTION_DISCARD;
        var refusal = item is ItemSourceSkillEntity { ItemSkillInfo.SkillId: var skill } ? match.Buttons.AtWhomHeMeans(toy, skill, toy.Rot)
            : Actions.CanStart(toy, item.ItemInfo.TouchAction) ? 0 : ErrCode.ACTION_DISCARD;
        if (refusal == 0) match.Items.Use(toy, item);
        return refusal;
    }

    /// <summary>Takes what lies longest in a cell out of it and lays it down.</summary>
    /// <returns>0, or the code that refuses it.</returns>
    public int Drop(CharacterEntity toy, int cell)
    {
        if (match.Game.GetEntity(toy.SelectInBag(cell)) is not ItemEntity item) return ErrCode.BAG_CELL_EMPTY;
        match.Actions.StopAll(item, MyActionType.EntityInBag);
        return 0;
    }

    /// <summary>Lets a doll fall over in a toy's place, if there is one in the bag. Nobody can fall into a hole for somebody else.</summary>
    public bool Substitute(CharacterEntity toy)
    {
        const float Shown = 2, Rest = 0.5f;
        var inside = toy.Bag.Values.SelectMany(cell => cell.Entities).Select(match.Game.GetEntity);
        if (toy.ActionHandler!.IsCurrentActionType(MyActionType.Fall) || inside.OfType<ItemSubstitueEntity>().FirstOrDefault() is not { } doll) return false;
        doll.Amount = 0;
        match.Actions.StopAll(doll, MyActionType.EntityInBag);
        match.Agenda.In(Shown, "a doll that has fallen over", () => match.Remove(doll));
        match.Actions.Start(toy, new ReliveActionEntity { HpPercent = Rest, ExpPercent = 1 });
        match.KnockOuts.Spare(toy);
        return true;
    }

    /// <summary>Whoever is knocked out or leaves has nothing in his bag any more.</summary>
    public void Empty(CharacterEntity toy)
    {
        foreach (var id in toy.Bag.Values.SelectMany(cell => cell.Entities).ToList())
            if (match.Game.GetEntity(id) is not ItemEntity item) continue;
            else if (Host.Current.Random.NextSingle() < match.Game.Info.BagDieDropPercent) match.Actions.StopAll(item, MyActionType.EntityInBag);
            else match.Remove(item);
    }
}
