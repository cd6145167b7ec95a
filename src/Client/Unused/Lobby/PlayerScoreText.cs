/*
 * Shows the player's score as plain digits, with Score as the widget's item type.
 */
using Common;
using Engine;

namespace Client;

public sealed class PlayerScoreText : PlayerItemWidget
{
    public Text myText;

    protected override PlayerItemType ItemType => PlayerItemType.Score;

    protected override void Show(Player player) => myText.Content = $"{player.Score}";
}
