using Engine;

namespace Client;

/// <summary>Tells which toggle of a group is chosen: tabs, options. Once one is on, exactly one stays on.</summary>
public sealed class ToggleGroupDispatcher : Component
{
    public ToggleGroup myGroup;

    /// <summary>The toggle that is chosen first.</summary>
    public SceneObject? myDefaultObj;

    bool myLock, myHasChosen;
    SceneObject? myCurrentSelect;

    /// <summary>Raised with the object of the toggle that was chosen, or with none.</summary>
    public event Action<SceneObject?>? myToggleChangedEvent;

    /// <summary>The object of the chosen toggle. None lets the next choice be told even if it is the same again.</summary>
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

    /// <summary>Takes a toggle into the group.</summary>
    internal void Join(Toggle toggle)
    {
        toggle.Group = myGroup;
        toggle.Changed -= ToggerValueChangedHandler;
        toggle.Changed += ToggerValueChangedHandler;
    }

    public void ToggerValueChangedHandler(bool isOn)
    {
        if (myGroup.On.FirstOrDefault() is { } toggle) CurrentSelect = toggle.Obj;
    }
}
