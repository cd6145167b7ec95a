/*
 * Shows the local player's diamonds in culture-independent digits, rewritten when player data
 * arrives or an item update names Diamond.
 */
using System.Globalization;
using Common;
using Engine;

namespace Client;

public sealed class PlayerDiamondText : PlayerItemWidget
{
    public Text myText;

    protected override PlayerItemType ItemType => PlayerItemType.Diamond;

    protected override void Show(Player player) => myText.Content = player.Diamond.ToString(CultureInfo.InvariantCulture);
}
