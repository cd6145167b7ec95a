/*
 * Handles chests, purchases, choices and weapon kits, plus awards by game masters. The handlers
 * are static and keep no state of their own: they read the session's player record, and get it
 * from EditPlayer when they are about to change it. Opening a chest, buying, choosing and selling
 * check all conditions before that call, so a refused request leaves the record alone. Balances
 * that are changed here go through Player.Award, where a negative amount is a deduction.
 */
using Common;

namespace Server;

/// <summary>
/// Requests to open chests, to buy and choose items, and to fit kits into weapons. Client and server apply the same rules.
/// </summary>
sealed class CollectionRequests
{
    public CollectionRequests(RequestTable<Session> requests, Permissions rights)
    {
        requests.Add(ReqType.PLAYER_OPEN_CHEST, OpenChest);
        requests.Add<PlayerCollectionActiveRequest>(ReqType.PLAYER_COLLECTION_ACTIVE, Buy);
        requests.Add<IntRequest>(ReqType.PLAYER_COLLECTION_EQUIP, Choose);
        requests.Add<IntArrayRequest>(ReqType.PLAYER_WEAR_WEAPON_KIT, WearKit);
        requests.Add<IntArrayRequest>(ReqType.PLAYER_TAKEOFF_WEAPON_KIT, TakeOffKit);
        requests.Add<IntRequest>(ReqType.PLAYER_SELL_KIT, SellKit);
        // The permission check runs before the handler, and an error code above 0 from it becomes
        // the reply.
        requests.Add<PlayerAwardRequest>(ReqType.PLAYER_DEBUG_AWARD, Award, rights.RequireGameMaster);
    }

    static Reply OpenChest(Session me)
    {
        if (me.Player.Chest < 1) return ErrCode.PLAYER_NO_CHEST;
        if (me.Player.Medal < Const.CHEST_NEED_MEDAL) return ErrCode.PLAYER_NO_ENOUGH_METAL;

        var player = me.EditPlayer();
        var draws = me.Account.DrawsSince;
        // Takes the count before it is raised. The first chest must see 0, or it would lose its
        // own rule and the preference for a skin.
        var chest = new ChestContents(player, player.OpenChestCount);
        player.OpenChestCount++;

        // Deduct the medals first, because the number that a player can hold depends on their chests.
        player.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Medal] = -Const.CHEST_NEED_MEDAL });
        player.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Chest] = -1 });
        // ToList runs the draws now, before the balances are read for the response; a lazy
        // sequence would give the rewards only when something enumerates it. Each reward is given
        // before the next is drawn, so the next draw already sees what the player owns. All draws
        // share one ChestContents, which remembers the ids drawn so far.
        var rewards = Enumerable.Range(0, Const.REWARD_PER_CHEST).Select(_ => Give(player, chest.Draw(draws))).ToList<ChestRewardData?>();
        return new PlayerOpenChestResponse { Chest = player.Chest, Medal = player.Medal, RewardList = rewards };
    }

    /// <summary>Gives a reward to a player, or its value in money if they already own it.</summary>
    static ChestRewardData Give(Player player, RewardInfo reward)
    {
        var drawn = new ChestRewardData { Id = reward.Id, ItemType = PlayerItemType.Money };
        if (player.ReceiveFromChest(reward)) return drawn;
        // The cast cuts off any fraction, and the minimum makes even a resale price of 0 pay 1.
        // Agiotage is only set for rewards that are paid out as money.
        drawn.Agiotage = Math.Max(1, (int)reward.ResalePrice);
        player.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Money] = drawn.Agiotage });
        return drawn;
    }

    static Reply Buy(Session me, PlayerCollectionActiveRequest request)
    {
        if (RewardInfo.Find(request.Id) is not { } reward) return ErrCode.PLAYER_COLLECTION_ID_NOT_EXIST;
        if (!reward.CanBuy) return ErrCode.PLAYER_COLLECTION_CANNOT_ACTIVE;
        if (!reward.CanRepeat && me.Player.ExistCollection(reward.Id)) return ErrCode.PLAYER_COLLECTION_ACTIVE_DUPLICATE;
        // The balance is looked up in the reward's own currency, and an exact match is enough:
        // with a price of 100, a balance of 100 passes and 99 fails.
        if (me.Player.GetPlayerItem(reward.ItemType) < reward.Price)
            return reward.ItemType == PlayerItemType.Diamond ? ErrCode.PLAYER_DIAMOND_NOT_ENOUGH : ErrCode.PLAYER_MONEY_NOT_ENOUGH;
        me.EditPlayer().Buy(reward);
        return Reply.Done;
    }

    static Reply Choose(Session me, IntRequest request)
    {
        if (RewardInfo.Find(request.Val) is not { } reward) return ErrCode.PLAYER_COLLECTION_ID_NOT_EXIST;
        if (!me.Player.ExistCollection(reward.Id)) return ErrCode.PLAYER_COLLECTION_NOT_OWN;
        if (!me.Player.CanUse(reward)) return ErrCode.PLAYER_COLLECTION_CANNOT_EQUIP;
        me.EditPlayer().Use(reward);
        return Reply.Done;
    }

    /// <summary>
    /// The pattern matches exactly three values, so a missing array or one of another length is
    /// invalid data. Whether the kit fits is left to Player.WearKit, whose result becomes the
    /// reply.
    /// </summary>
    static Reply WearKit(Session me, IntArrayRequest request) =>
        request.ValArray is [var slot, var weapon, var kit] ? me.EditPlayer().WearKit(slot, weapon, kit) : ErrCode.ERR_INVALID_DATA;

    static Reply TakeOffKit(Session me, IntArrayRequest request) =>
        request.ValArray is [var slot, var weapon] ? me.EditPlayer().TakeoffKit(slot, weapon) : ErrCode.ERR_INVALID_DATA;

    static Reply SellKit(Session me, IntRequest request)
    {
        var kit = RewardInfo.Find(request.Val);
        // The pattern also fails on null, so an unknown id, a reward that isn't a kit and a kit
        // that the player lacks all give the same error.
        if (kit is not { RewardType: RewardType.WeaponKit } || me.Player.GetKitCount(kit.Id) < 1) return ErrCode.PLAYER_KIT_NOT_EXIST;
        var player = me.EditPlayer();
        player.RemoveReward(kit.Id);
        // Pays in the currency in which Buy charges for the kit, whereas duplicates from chests
        // are always paid in money.
        var award = new Dictionary<PlayerItemType, int> { [kit.ItemType] = (int)kit.ResalePrice };
        player.Award(award);
        me.Push(MsgType.PLAYER_AWARD, new PlayerAwardMsg { AwardDict = award });
        return Reply.Done;
    }

    static Reply Award(Session me, PlayerAwardRequest request)
    {
        // An enum can hold numbers that it doesn't define, so the keys from the client are checked
        // before the record is touched.
        if (!request.AwardDict.Keys.All(Enum.IsDefined)) return ErrCode.ERR_INVALID_DATA;
        me.EditPlayer().Award(request.AwardDict);
        if (request.NotifyClient) me.Push(MsgType.PLAYER_AWARD, new PlayerAwardMsg { AwardDict = request.AwardDict });
        return Reply.Done;
    }
}
