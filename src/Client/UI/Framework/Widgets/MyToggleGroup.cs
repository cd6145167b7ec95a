using Engine;

namespace Client;

/// <summary>Group of <see cref="MyToggle"/>s, of which one at most is selected.</summary>
public sealed class MyToggleGroup : Component
{
    MyToggle? current;

    /// <summary>Selected at the start if no other toggle is.</summary>
    public MyToggle? myDefToggle;

    /// <summary>Raised with the newly selected toggle, or with null.</summary>
    public event Action<MyToggle?>? OnToggleSelected;

    public MyToggle? CurrentToggle
    {
        get => current;
        set
        {
            if (value == current) return;
            var old = current;
            current = value;
            old.OrNull()?.UpdateSelected();
            value?.UpdateSelected();
            OnToggleSelected?.Invoke(value);
        }
    }

    protected override void WhenStarted() => CurrentToggle ??= myDefToggle;
}
