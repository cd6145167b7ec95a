using Engine;

namespace Client;

/// <summary>Group of <see cref="MyToggle"/>s, at most one of which is selected.</summary>
public sealed class MyToggleGroup : Component
{
    MyToggle? currentToggle;

    /// <summary>Selected at the start if no other toggle is.</summary>
    public MyToggle? myDefToggle;

    /// <summary>Raised when the selection changes, with the selected toggle or null.</summary>
    public event Action<MyToggle?>? OnToggleSelected;

    public MyToggle? CurrentToggle
    {
        get => currentToggle;
        set
        {
            if (value == currentToggle) return;
            var old = currentToggle;
            currentToggle = value;
            old.OrNull()?.UpdateSelected();
            value?.UpdateSelected();
            OnToggleSelected?.Invoke(value);
        }
    }

    protected override void WhenStarted() => CurrentToggle ??= myDefToggle;
}
