using Engine;

namespace Client;

/// <summary>Step that opens a window as soon as no other is open, so that the player doesn't miss it.</summary>
public sealed class UIGuideWindowBehaviour : UIGuideBehaviour
{
    [Window] public string myWindowName = "";

    protected override void DoImpl()
    {
        var window = WindowManager.Instance.PopupQueue(myWindowName, OrderedPopupPriority.Low)?.Get<PopupWindow>();
        if (window == null) Close();
        else this.Listen(window, nameof(window.OnCloseEvent), Close);
    }

    public override void Close()
    {
        base.Close();
        WindowManager.Instance.Close(myWindowName);
    }
}
