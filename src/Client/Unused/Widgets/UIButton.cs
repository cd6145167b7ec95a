using Engine;

namespace Client;

/// <summary>Makes a button of the interface usable as an <see cref="IButton"/>.</summary>
public sealed class UIButton : IButton
{
    public Button myButton;

    protected override void WhenCreated() => myButton.Clicked += FireClick;
}
