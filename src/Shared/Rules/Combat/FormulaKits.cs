namespace Common;

/// <summary>The slots for kits on weapons.</summary>
public static partial class Formula
{
    public const int MAX_KIT_SLOT = 4;
    public const int MAX_WEAPN_EXP_GAIN_PER_GAME = 4;

    /// <summary>The weapon level that each slot needs.</summary>
    public static readonly IReadOnlyList<int> KIT_WEAPON_EXP_LIMIT = [1, 2, 3, 4];

    /// <summary>The weapon level that a slot needs; one that no weapon reaches for a slot that doesn't exist.</summary>
    public static int GET_KIT_WEAPON_LEVEL_LIMIT(int slot) =>
        slot >= 0 && slot < KIT_WEAPON_EXP_LIMIT.Count ? KIT_WEAPON_EXP_LIMIT[slot] : 9999;
}
