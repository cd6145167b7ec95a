using Engine;

namespace Client;

/// <summary>Shows a window for as long as its element is held.</summary>
public sealed class LongPressPanel : Component, IPointerDown, IPointerUp
{
    [Window(Opens = true)] public string myWindowName = "";

    /// <summary>Seconds until the window opens.</summary>
    public float myPressTime;

    public void PointerPressed(PointerEvent pointer)
    {
        this.StopRoutines();
        this.After(myPressTime, () => OwnPopup.Open(myWindowName));
    }

    public void PointerReleased(PointerEvent pointer)
    {
        this.StopRoutines();
        WindowManager.Instance.Close(myWindowName);
    }

    protected override void WhenDisabled() => WindowManager.Instance.Close(myWindowName);
}
