/*
 * Shows the local player's level inside a format text, rebuilt on new player data, a level update
 * or a language change.
 */
using Common;
using Engine;

namespace Client;

public sealed class PlayerLevelText : PlayerUIBase
{
    public Text myText;

    /// <summary>Text with "{0}" for the level, or the key of such a text.</summary>
    [TextKey] public string myFormat = "{0}";

    protected override void HandlePlayerUpdate() => HandleOnLevelUpdate(MeManager.MainPlayer!);
    /// <summary>
    /// The format can be a text key, so the same level may read differently in another language.
    /// </summary>
    protected override void HandleLanguageUpdate() => HandleOnLevelUpdate(MeManager.MainPlayer!);

    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnLevelUpdate), HandleOnLevelUpdate);

    void HandleOnLevelUpdate(Player player) => myText.Content = LanguageManager.Instance.FormatText(myFormat, player.Level);
}
