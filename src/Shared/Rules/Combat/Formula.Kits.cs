namespace Common;

/// <summary>The kit slots of weapons.</summary>
public static partial class Formula
{
    public const int MAX_KIT_SLOT = 4;
    public const int MAX_WEAPN_EXP_GAIN_PER_GAME = 4;

    /// <summary>The weapon level that unlocks each slot.</summary>
    public static readonly IReadOnlyList<int> KIT_WEAPON_EXP_LIMIT = [1, 2, 3, 4];

    /// <summary>Returns the weapon level that unlocks a slot, or an unreachable level if the slot doesn't exist.</summary>
    public static int GET_KIT_WEAPON_LEVEL_LIMIT(int slot) =>
        slot >= 0 && slot < KIT_WEAPON_EXP_LIMIT.Count ? KIT_WEAPON_EXP_LIMIT[slot] : 9999;
}
