using Engine;

namespace Client;

/// <summary>Button that opens a window by name. It is disabled if there is no such window.</summary>
public sealed class PopupWindowBtn : Component
{
    /// <summary>Button that opens the window. By default, the object itself can be clicked.</summary>
    public Button? myButton;
    [Window(OpensByName = true)] public string myWindowName = "";

    protected override void WhenCreated()
    {
        var target = myButton?.Obj ?? Obj;
        target.WhenClicked(() => PopupInvoker.Open(myWindowName));
        if (target.Get<Button>() is { } button && !WindowManager.HasWindow(myWindowName)) button.Interactable = false;
    }
}
