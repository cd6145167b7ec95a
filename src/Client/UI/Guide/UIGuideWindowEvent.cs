using Engine;

namespace Client;

/// <summary>Event that fires when a window is the topmost one or, without a name, when no window is open.</summary>
public sealed class UIGuideWindowEvent : UIGuideEvent
{
    [Window] public string myWindowName = "";

    protected override void StartImpl()
    {
        this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), CheckTopWindow);
        CheckTopWindow();
    }

    void CheckTopWindow()
    {
        if ((WindowManager.Instance.GetTopWindow()?.Obj.Name ?? "") == myWindowName) FireNextFrame();
    }
}
