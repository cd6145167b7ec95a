/*
 * Changes the player's collection, weapon kits and chests. The server is asked first, and the
 * local copy of the player follows only when it has accepted, so that a rejected request leaves
 * the copy unchanged. Most operations make one call on MeManager.MainPlayer; wearing a kit can
 * still fail locally, and opening a chest has to turn the response into several changes.
 */
using Common;

namespace Client;

/// <summary>Buys an item of the collection.</summary>
public static class OperPlayerCollectionActive
{
    /// <summary>
    /// The id must exist in RewardInfo, because the result of the lookup is used without a check
    /// after the server has accepted.
    /// </summary>
    public static void DoOperation(int id, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerCollectionActive), ReqType.PLAYER_COLLECTION_ACTIVE,
            new PlayerCollectionActiveRequest { Id = id }, callback,
            _ => MeManager.MainPlayer!.Buy(RewardInfo.Find(id)!));
}

/// <summary>Selects an item that the player owns: a toy, a skin or a pose.</summary>
public static class OperPlayerCollectionEquip
{
    public static void DoOperation(int id, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerCollectionEquip), ReqType.PLAYER_COLLECTION_EQUIP, new IntRequest { Val = id }, callback,
            _ => MeManager.MainPlayer!.Use(RewardInfo.Find(id)!));
}

/// <summary>Puts a kit into a slot of a weapon.</summary>
public static class OperPlayerWearWeaponKit
{
    /// <summary>
    /// The server reads the values by position: slot, weapon, kit. The callback is wrapped here
    /// instead of being passed on, so that it can be withheld if the local change fails.
    /// </summary>
    public static void DoOperation(int index, int weaponClassID, int weaponKitClassID, Action<ResponseData?, int>? callback = null) =>
        Operation.Do<ResponseData>(nameof(OperPlayerWearWeaponKit), ReqType.PLAYER_WEAR_WEAPON_KIT,
            new IntArrayRequest { ValArray = [index, weaponClassID, weaponKitClassID] },
            (reply, _) =>
            {
                // Returns 0 on success, otherwise an error code that ErrUtils can turn into text.
                var problem = MeManager.MainPlayer!.WearKit(index, weaponClassID, weaponKitClassID);
                if (problem == 0)
                {
                    callback?.Invoke(reply, 0);
                    return;
                }
                // The server has accepted the kit, but the local copy of the player rejects it, so don't report success.
                var reason = ErrUtils.ErrStr(problem);
                LogUtils.Error($"{nameof(OperPlayerWearWeaponKit)}, kit {weaponKitClassID} can't be added locally: {reason}");
            },
            log: $"{nameof(OperPlayerWearWeaponKit)}, index:{index}, weaponClassID:{weaponClassID}, weaponKitClassID:{weaponKitClassID}");
}

public static class OperPlayerTakeoffWeaponKit
{
    /// <param name="quiet">Whether to hide errors. Set if the slot already looks empty to the player.</param>
    public static void DoOperation(int index, int weaponClassID, Action<ResponseData?, int>? callback = null, bool quiet = false) =>
        Operation.Do(nameof(OperPlayerTakeoffWeaponKit), ReqType.PLAYER_TAKEOFF_WEAPON_KIT,
            new IntArrayRequest { ValArray = [index, weaponClassID] }, callback,
            _ => MeManager.MainPlayer!.TakeoffKit(index, weaponClassID),
            log: $"{nameof(OperPlayerTakeoffWeaponKit)}, index:{index}, weaponClassID:{weaponClassID}", quiet: quiet);
}

/// <summary>Sells a kit. The money arrives in a separate award message.</summary>
public static class OperPlayerSellKit
{
    /// <summary>
    /// Only the kit is removed here. Adding money as well would count it twice.
    /// </summary>
    public static void DoOperation(int weaponKitClassID, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerSellKit), ReqType.PLAYER_SELL_KIT, new IntRequest { Val = weaponKitClassID }, callback,
            _ => MeManager.MainPlayer!.RemoveReward(weaponKitClassID),
            log: $"OperPlayerSellWeaponKit, weaponKitClassID:{weaponKitClassID}");
}

/// <summary>Opens a chest. The response contains the rewards.</summary>
public static class OperPlayerOpenChest
{
    public static void DoOperation(
        Action<PlayerOpenChestResponse?, int>? callback = null, Action<PlayerOpenChestResponse?, int>? errCallback = null)
    {
        // Start before sending, so that the tracking already runs when the response arrives.
        MissedChestReward.StartTracking(MeManager.MainPlayer!);
        Operation.Do(nameof(OperPlayerOpenChest), ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest(), callback,
            reply => ApplyRewards(MeManager.MainPlayer!, reply!), errCallback);
    }

    static void ApplyRewards(Player player, PlayerOpenChestResponse response)
    {
        MissedChestReward.StopTracking();
        // The response holds new totals, but Player.Award expects changes, so subtract what the
        // player has. With 5 chests before and 4 in the response, the entry is -1.
        var award = new Dictionary<PlayerItemType, int>
        {
            [PlayerItemType.Chest] = response.Chest - player.Chest,
            [PlayerItemType.Medal] = response.Medal - player.Medal,
        };
        foreach (var reward in response.RewardList.OfType<ChestRewardData>())
        {
            // A reward with a nonzero Agiotage is paid out as money instead of an item. The
            // amounts add up: 50 and then 30 give 80, because the missing entry counts as 0 the
            // first time.
            if (reward.Agiotage != 0)
            {
                award[PlayerItemType.Money] = award.GetValueOrDefault(PlayerItemType.Money) + reward.Agiotage;
                continue;
            }
            // Skip an unknown id instead of throwing, so that the remaining rewards and the totals
            // are still applied.
            if (RewardInfo.Find(reward.Id) is not { } info)
            {
                LogUtils.Error($"{nameof(OperPlayerOpenChest)}, there is no reward {reward.Id}");
                continue;
            }
            player.NotifyNewCollection(reward.Id);
            player.ReceiveFromChest(info);
        }
        // Comes after the loop, because only then is the sum of the money complete.
        player.Award(award);
    }
}
