using Engine;

namespace Client;

/// <summary>Opens the window of a name. Without such a window the button can't be used.</summary>
public sealed class PopupWindowBtn : Component
{
    /// <summary>The button that does it; by default the one on the object, else a click on the element itself.</summary>
    public Button? myButton;
    [Window(OpensByName = true)] public string myWindowName = "";

    protected override void WhenCreated()
    {
        var target = myButton?.Obj ?? Obj;
        target.WhenClicked(() => PopupInvoker.Open(myWindowName));
        if (target.Get<Button>() is { } button && !WindowManager.HasWindow(myWindowName)) button.Interactable = false;
    }
}
