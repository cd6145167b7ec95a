/*
 * Listens for closed windows once the event starts, and reacts only to one whose name equals
 * myWindowName exactly.
 */
using Engine;

namespace Client;

/// <summary>Fires when a window has closed.</summary>
public sealed class UIGuideWindowCloseEvent : UIGuideEvent
{
    [Window] public string myWindowName = "";

    protected override void StartImpl() => this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowClosed), (SceneObject window) =>
    {
        if (window.Name == myWindowName) FireNextFrame();
    });
}
