using Engine;

namespace Client;

/// <summary>Opens the window of a name.</summary>
public sealed class PopupWindowBtn : Component
{
    /// <summary>The button that does it; by default the one on the object, else a click on the element itself.</summary>
    public Button? myButton;
    public string myWindowName = "";

    protected override void WhenCreated() => (myButton?.Obj ?? Obj).WhenClicked(() => WindowManager.Instance?.Popup(myWindowName));
}
