using Engine;

namespace Client;

/// <summary>The interface of the first lesson.</summary>
public sealed class GameGuideUI : GameUI;

/// <summary>Leaves the first lesson for good. It counts as done.</summary>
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
