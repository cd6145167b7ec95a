using Engine;

namespace Client;

/// <summary>Shows an object while an input field is empty.</summary>
public sealed class InputFieldExt : Component
{
    public SceneObject myPlaceHolder;
    public InputField myInputField;

    protected override void WhenCreated()
    {
        myInputField.EditingFinished += _ => Refresh();
        myInputField.Changed += _ => Refresh();
    }

    void Refresh() => myPlaceHolder.Active = myInputField.Text == "";
}
