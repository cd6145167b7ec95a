using Engine;

namespace Client;

/// <summary>
/// Shows the state of a toggle, and brings the toggle into the group of the nearest <see cref="ToggleGroupDispatcher"/> above.
/// </summary>
public abstract class ToggleMember : Component
{
    public Toggle myToggle;

    protected override void WhenCreated() => myToggle.Changed += ValueChangeHandler;

    protected override void WhenStarted()
    {
        SetValue(myToggle.IsOn);
        Obj.FindInParents<ToggleGroupDispatcher>()?.Join(myToggle);
    }

    protected virtual void ValueChangeHandler(bool isOn) => SetValue(isOn);

    public abstract void SetValue(bool isOn);
}
