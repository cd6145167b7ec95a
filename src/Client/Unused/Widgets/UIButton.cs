using Engine;

namespace Client;

/// <summary>Adapts an interface button to <see cref="IButton"/>.</summary>
public sealed class UIButton : IButton
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Clicked += FireClick;
}
