using Engine;

namespace Client;

/// <summary>Step that opens a window, and closes when the player closes the window.</summary>
public sealed class UIGuideWindowBehaviour : UIGuideBehaviour
{
    [Window] public string myWindowName = "";

    protected override void DoImpl()
    {
        var window = WindowManager.Instance.Popup(myWindowName)?.Get<PopupWindow>();
        if (window == null) Close();
        else this.Listen(window, nameof(window.OnCloseEvent), Close);
    }

    public override void Close()
    {
        base.Close();
        WindowManager.Instance.Close(myWindowName);
    }
}
