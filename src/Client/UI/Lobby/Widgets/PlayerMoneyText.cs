/*
 * Shows the local player's money in culture-independent digits, rewritten when player data arrives
 * or an item update names Money.
 */
using System.Globalization;
using Common;
using Engine;

namespace Client;

public sealed class PlayerMoneyText : PlayerItemWidget
{
    public Text myText;

    protected override PlayerItemType ItemType => PlayerItemType.Money;

    protected override void Show(Player player) => myText.Content = player.Money.ToString(CultureInfo.InvariantCulture);
}
