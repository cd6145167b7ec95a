namespace Common;

/// <summary>The experience of a player's weapons, and the kits on them.</summary>
public sealed partial class Player
{
    /// <summary>Raised with the weapon whose kits have changed.</summary>
    public event Action<Player, int>? OnWeaponKitWearChanged;

    /// <summary>Raised when at least one weapon has reached a new level.</summary>
    public event Action? OnWeaponExpLevelChanged;

    /// <summary>Returns the kits on a weapon by slot, or null if it never had any.</summary>
    public List<int>? GetWearedKitsByWeapon(int weaponClassId) => WeaponKits.GetValueOrDefault(weaponClassId);

    /// <summary>Returns the kit in a slot, or 0 if it is empty.</summary>
    public int GetWeaponKitBySlot(int weaponClassId, int slot) =>
        GetWearedKitsByWeapon(weaponClassId)?.ElementAtOrDefault(slot) ?? 0;

    public int GetWearedKitByWeapon(int weaponClassId, int slot) => GetWeaponKitBySlot(weaponClassId, slot);

    /// <summary>Returns the unused kits that fit a weapon, with one entry per copy, best kits first.</summary>
    public List<int> GetOwnKitsByWeapon(int weaponClassId) =>
        WeaponKitManager.BreakKits(ActiveWeaponKitIds.Where(owned => Fits(owned.Key, weaponClassId)).ToDictionary());

    /// <summary>Whether a weapon's level is too low for a slot.</summary>
    public bool IsSlotLocked(int weaponClassId, int slot) => GetWeaponExpLevel(weaponClassId) < Formula.GET_KIT_WEAPON_LEVEL_LIMIT(slot);

    public List<int> GetEmptyKitSlots(int weaponClassId) =>
    [
        .. from slot in Enumerable.Range(0, Formula.MAX_KIT_SLOT)
           where !IsSlotLocked(weaponClassId, slot) && GetWeaponKitBySlot(weaponClassId, slot) == 0
           select slot,
    ];

    /// <summary>Whether the player has a kit that can still be put on a weapon. A weapon can have only one unique kit.</summary>
    public bool HasKitFor(int weaponClassId)
    {
        var hasUnique = GetWearedKitsByWeapon(weaponClassId)?.Exists(IsUnique) == true;
        return ActiveWeaponKitIds.Any(owned => owned.Value > 0 && HasRoom(owned.Key));

        bool HasRoom(int kit) => Fits(kit, weaponClassId) && !(hasUnique && IsUnique(kit));
    }

    static bool IsUnique(int kit) => WeaponKitInfo.Find(kit)?.Unique == true;
    static bool Fits(int kit, int weaponClassId) => WeaponKitInfo.Find(kit)?.FitWeapons.Contains(weaponClassId) == true;

    /// <summary>Whether a weapon is unlocked and has a free slot for one of the player's kits.</summary>
    public bool CanAddKit(int weaponClassId) =>
        !EntityLimitManager.Instance.IsLimit(Rank, weaponClassId) && GetEmptyKitSlots(weaponClassId).Count > 0 && HasKitFor(weaponClassId);

    /// <summary>Puts a kit into a slot of a weapon. The player gets back the kit that was there.</summary>
    /// <returns>A code of <see cref="ErrCode"/>; 0 for success.</returns>
    public int WearKit(int slot, int weaponClassId, int kitId)
    {
        if (slot < 0 || weaponClassId < 1 || kitId < 1) return ErrCode.PLAYER_PARAM_ID_ERROR;
        if (IsSlotLocked(weaponClassId, slot)) return ErrCode.PLAYER_KIT_SLOT_LIMIT;
        if (!ExistCollection(kitId)) return ErrCode.PLAYER_KIT_NOT_EXIST;
        if (slot >= Formula.MAX_KIT_SLOT) return ErrCode.PLAYER_KIT_SLOT_LIMIT;
        if (WeaponKitInfo.Find(kitId) is not { } kit) return ErrCode.PLAYER_KIT_NOT_EXIST;
        var slots = GetWearedKitsByWeapon(weaponClassId) ?? new List<int>(Formula.MAX_KIT_SLOT);
        var others = slots.Where((_, other) => other != slot);
        if (kit.Unique && others.Any(IsUnique)) return ErrCode.PLAYER_KIT_UNIQUE;
        if (!kit.FitWeapons.Contains(weaponClassId)) return ErrCode.PLAYER_KIT_WEAPON_NO_FIT;

        WeaponKits[weaponClassId] = slots;
        ExpandArray(slots, Formula.MAX_KIT_SLOT, 0);
        if (slots[slot] > 0) Reward(slots[slot]);
        slots[slot] = kitId;
        RemoveReward(kitId);
        OnWeaponKitWearChanged?.Invoke(this, weaponClassId);
        return ErrCode.ERR_NONE;
    }

    /// <returns>A code of <see cref="ErrCode"/>; 0 for success.</returns>
    public int TakeoffKit(int slot, int weaponClassId)
    {
        if (slot < 0 || weaponClassId < 1) return ErrCode.PLAYER_PARAM_ID_ERROR;
        if (GetWeaponKitBySlot(weaponClassId, slot) is not (> 0 and var kit)) return ErrCode.PLAYER_KIT_NOT_EXIST;
        Reward(kit);
        WeaponKits[weaponClassId][slot] = 0;
        OnWeaponKitWearChanged?.Invoke(this, weaponClassId);
        return ErrCode.ERR_NONE;
    }

    /// <summary>Extends a list to a minimum length.</summary>
    public static void ExpandArray(List<int> list, int count, int fill)
    {
        while (list.Count < count) list.Add(fill);
    }

    /// <summary>Adds experience to weapons, which can raise them by several levels.</summary>
    /// <returns>Whether any weapon has reached a new level.</returns>
    public bool IncreaseWeaponExp(IReadOnlyDictionary<int, int> gains)
    {
        var levelUp = false;
        foreach (var (weapon, gain) in gains)
        {
            var left = gain;
            while (left > 0)
            {
                var level = GetWeaponExpLevel(weapon);
                var needed = NumericalManager.Instance.GetWeaponUpgradeExp(level);
                var total = GetWeaponExp(weapon) + left;
                if (total < needed)
                {
                    WeaponExpDict[weapon] = total;
                    break;
                }
                WeaponExpLevelDict[weapon] = level + 1;
                WeaponExpDict[weapon] = 0;
                left = total - needed;
                levelUp = true;
            }
        }
        if (levelUp) OnWeaponExpLevelChanged?.Invoke();
        return levelUp;
    }
}
