using Engine;

namespace Client;

/// <summary>A button of the interface as an <see cref="IButton"/>.</summary>
public sealed class UIButton : IButton
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Clicked += FireClick;
}
