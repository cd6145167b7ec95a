using Engine;

namespace Client;

/// <summary>Keeps the one choice among its <see cref="MyToggle"/>s.</summary>
public sealed class MyToggleGroup : Component
{
    MyToggle? current;

    /// <summary>Chosen at the start if nothing else is.</summary>
    public MyToggle? myDefToggle;

    /// <summary>Raised with the new choice, or with none.</summary>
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
