using Engine;

namespace Client;

/// <summary>The interface of the tutorial.</summary>
public sealed class GameGuideUI : GameUI;

/// <summary>Skips the tutorial, which then counts as completed.</summary>
public sealed class SkipGuideGameBtn : Component
{
    public Button myButton;

    protected override void WhenStarted() => myButton.Clicked += ButtonClickHandler;

    void ButtonClickHandler()
    {
        myButton.Interactable = false;
        EndGameBehaviour.End();
    }
}
