using Engine;

namespace Client;

/// <summary>Component that shows some objects while a toggle is on, and others while it is off.</summary>
public class ToggleObject : ToggleMember
{
    public SceneObject[] myActiveObj = [], myDeactiveObj = [];

    protected override void WhenCreated()
    {
        Init();
        base.WhenCreated();
    }

    protected override void ValueChangeHandler(bool isOn)
    {
        base.ValueChangeHandler(isOn);
        OnValueChanged(isOn);
    }

    public override void SetValue(bool isOn)
    {
        foreach (var obj in myActiveObj) obj.Active = isOn;
        foreach (var obj in myDeactiveObj) obj.Active = !isOn;
    }

    protected virtual void Init() { }
    protected virtual void OnValueChanged(bool isOn) { }
}
