/*
 * Fills a slider and two texts from the main player's level and experience with one weapon.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The player's level and experience with a weapon.</summary>
public sealed class WeaponExpUI : Component
{
    public Slider mySlider;
    public Text myLevel, myExp;

    public void Init(int weaponId)
    {
        var player = MeManager.MainPlayer!;
        var (level, exp) = (player.GetWeaponExpLevel(weaponId), player.GetWeaponExp(weaponId));
        var needed = NumericalManager.Instance.GetWeaponUpgradeExp(level);
        var isLast = needed == NumericalManager.Unreachable;
        // The cast keeps the fraction, so 50 of 200 gives 0.25; without a next level the bar is
        // full.
        mySlider.Value = isLast ? 1 : (float)exp / needed;
        (myLevel.Content, myExp.Content) = ($"{level}", isLast ? "" : $"{exp}/{needed}");
    }
}
