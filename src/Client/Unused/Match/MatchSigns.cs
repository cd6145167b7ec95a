using Common;
using Engine;

namespace Client;

/// <summary>Shows the name of the mode that the player's team is going to play.</summary>
public sealed class GameModeNameUI : Component
{
    public Text myText;

    protected override void WhenEnabled()
    {
        var mode = GameManager.Instance.GetGameInfo(MeManager.MainTeam?.GameClassId ?? 0);
        if (mode != null) myText.Content = LanguageManager.Instance.GetText(mode.Name);
    }
}

/// <summary>Hides the buttons in front of the match while its panel is open.</summary>
public sealed class HideGameFrontBtns : Component
{
    protected override void WhenEnabled() => Show(false);
    protected override void WhenDisabled() => Show(true);

    static void Show(bool isVisible)
    {
        foreach (var button in GameUIRoot.Instance?.myFrontBtns ?? []) button.Active = isVisible;
    }
}
