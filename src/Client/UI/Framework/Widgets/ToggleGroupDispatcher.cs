using Engine;

namespace Client;

/// <summary>Group of toggles, such as tabs, that reports which one is selected. Once one is on, exactly one stays on.</summary>
public sealed class ToggleGroupDispatcher : Component
{
    public ToggleGroup myGroup;

    /// <summary>Toggle that is selected at the start.</summary>
    public SceneObject? myDefaultObj;

    bool myLock, myHasChosen;
    SceneObject? myCurrentSelect;

    /// <summary>Raised when the selection changes, with the object of the selected toggle or null.</summary>
    public event Action<SceneObject?>? myToggleChangedEvent;

    /// <summary>
    /// Object of the selected toggle. After this is set to null, the next selection raises the event even if it is the same as before.
    /// </summary>
    public SceneObject? CurrentSelect
    {
        get => myHasChosen ? myCurrentSelect : myDefaultObj;
        set
        {
            if (myLock || value == CurrentSelect) return;
            myLock = true;
            (myCurrentSelect, myHasChosen) = (value, true);
            try
            {
                if (value?.Get<Toggle>() is { } toggle) toggle.IsOn = true;
                myToggleChangedEvent?.Invoke(value);
            }
            finally { myLock = false; }
        }
    }

    protected override void WhenCreated() => myGroup.MayBeOff = false;

    protected override void WhenStarted()
    {
        if (myDefaultObj?.Get<Toggle>() is { } toggle) toggle.IsOn = true;
    }

    internal void AddToggle(Toggle toggle)
    {
        // The selection can change while the toggles are hidden. Until they join the group, it doesn't turn the others off.
        if (CurrentSelect is { } selected && selected != toggle.Obj) toggle.IsOn = false;
        toggle.Group = myGroup;
        toggle.Changed -= ToggerValueChangedHandler;
        toggle.Changed += ToggerValueChangedHandler;
    }

    public void ToggerValueChangedHandler(bool isOn)
    {
        if (myGroup.SelectedToggles.FirstOrDefault() is { } toggle) CurrentSelect = toggle.Obj;
    }
}
