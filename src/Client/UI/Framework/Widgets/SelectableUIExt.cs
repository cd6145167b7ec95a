using Engine;

namespace Client;

/// <summary>Helper that disables a control and turns it grey in one call.</summary>
public sealed class SelectableUIExt : Component
{
    Control? myButton;
    GrayUI? myGrayUI;
    bool myEnable = true;

    protected override void WhenCreated() => (myButton, myGrayUI) = (Obj.Get<Control>(), Obj.Get<GrayUI>());

    public void Enable(bool value, bool setGray)
    {
        if (value == myEnable || myButton == null) return;
        myButton.Interactable = myEnable = value;
        if (setGray) myGrayUI?.SetGray(!value);
    }
}
