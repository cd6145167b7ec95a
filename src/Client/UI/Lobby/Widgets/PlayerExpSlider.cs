using Common;
using Engine;

namespace Client;

/// <summary>Shows how far the player is on his way to the next level. At the last one it is full.</summary>
public sealed class PlayerExpSlider : PlayerItemWidget
{
    public Slider mySlider;

    /// <summary>Tells it in numbers.</summary>
    public Text? myText;

    protected override PlayerItemType ItemType => PlayerItemType.Exp;

    protected override void Show(Player player)
    {
        var levels = PlayerLevelManager.Instance;
        // The level follows the experience only after this is told.
        var level = levels.CalcLevelByExp(player.Exp);
        var (low, high) = (levels.GetLevelExp(level), levels.GetLevelExp(level + 1));
        var isLast = level == levels.MaxLevel;
        mySlider.Value = isLast ? 1 : (player.Exp - low) / (float)(high - low);
        myText?.Content = isLast ? "" : $"{player.Exp - low}/{high - low}";
    }
}
