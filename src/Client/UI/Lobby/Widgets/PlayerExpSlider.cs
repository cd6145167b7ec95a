using Common;
using Engine;

namespace Client;

/// <summary>Progress of the player towards the next level. At the last level, the slider is full.</summary>
public sealed class PlayerExpSlider : PlayerItemWidget
{
    public Slider mySlider;

    /// <summary>Shows the progress in numbers.</summary>
    public Text? myText;

    protected override PlayerItemType ItemType => PlayerItemType.Exp;

    protected override void Show(Player player)
    {
        var levels = PlayerLevelManager.Instance;
        // The player's level is only updated after this event, so compute it from the experience.
        var level = levels.CalcLevelByExp(player.Exp);
        var (low, high) = (levels.GetLevelExp(level), levels.GetLevelExp(level + 1));
        var isLast = level == levels.MaxLevel;
        mySlider.Value = isLast ? 1 : (player.Exp - low) / (float)(high - low);
        myText?.Content = isLast ? "" : $"{player.Exp - low}/{high - low}";
    }
}
