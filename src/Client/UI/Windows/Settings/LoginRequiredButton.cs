using Engine;

namespace Client;

/// <summary>A button that is disabled until the player has logged in.</summary>
public sealed class LoginRequiredButton : PlayerUIBase
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Interactable = false;
    protected override void Init() => myButton.Interactable = true;
}
