using Engine;

namespace Client;

/// <summary>Something that can be clicked, whatever it is made of.</summary>
public class IButton : Component
{
    public event Action? OnClick;

    public void FireClick() => OnClick?.Invoke();
}
