using Engine;

namespace Client;

/// <summary>The id by which other players can find the local player.</summary>
public sealed class PlayerIdText : PlayerUIBase
{
    public Text myText;

    protected override void HandlePlayerUpdate() =>
        myText.Content = LanguageManager.Instance.FormatText("own_number", MeManager.MainPlayer!.Id);
    protected override void HandleLanguageUpdate() => HandlePlayerUpdate();
}
