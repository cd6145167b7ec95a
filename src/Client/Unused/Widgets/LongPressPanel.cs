/*
 * A press starts a timer that opens the window, and a release stops the timer and closes the
 * window.
 */
using Engine;

namespace Client;

/// <summary>Shows a window while its element is pressed.</summary>
public sealed class LongPressPanel : Component, IPointerDown, IPointerUp
{
    [Window(OpensByName = true)] public string myWindowName = "";

    /// <summary>Seconds until the window opens.</summary>
    public float myPressTime;

    public void PointerPressed(PointerEvent pointer)
    {
        this.StopRoutines();
        this.After(myPressTime, () => PopupInvoker.Open(myWindowName));
    }

    public void PointerReleased(PointerEvent pointer)
    {
        // Without this, a press shorter than myPressTime would still open the window after the
        // release.
        this.StopRoutines();
        WindowManager.Instance.Close(myWindowName);
    }

    protected override void WhenDisabled() => WindowManager.Instance.Close(myWindowName);
}
