using Engine;

namespace Client;

/// <summary>Base class for objects that can be clicked but aren't a <see cref="Button"/>, such as models.</summary>
public class IButton : Component
{
    public event Action? OnClick;

    public void FireClick() => OnClick?.Invoke();
}
