using Engine;

namespace Client;

/// <summary>
/// Base class for components that show the state of a toggle. They also add the toggle to the nearest
/// <see cref="ToggleGroupDispatcher"/> among their parents.
/// </summary>
public abstract class ToggleMember : Component
{
    public Toggle myToggle;

    protected override void WhenCreated() => myToggle.Changed += ValueChangeHandler;

    protected override void WhenStarted()
    {
        SetValue(myToggle.IsOn);
        Obj.FindInParents<ToggleGroupDispatcher>()?.AddToggle(myToggle);
    }

    protected virtual void ValueChangeHandler(bool isOn) => SetValue(isOn);

    public abstract void SetValue(bool isOn);
}
