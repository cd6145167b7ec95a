using Engine;

namespace Client;

/// <summary>Keeps a button grey as long as nobody is logged in.</summary>
public sealed class LoginRequiredButton : PlayerUIBase
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Interactable = false;
    protected override void Init() => myButton.Interactable = true;
}
