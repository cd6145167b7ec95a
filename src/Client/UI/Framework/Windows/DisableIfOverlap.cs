using Engine;

namespace Client;

/// <summary>Hides parts of a scene while windows are open.</summary>
public sealed class DisableIfOverlap : Component
{
    /// <summary>Hidden while a window covers the whole screen.</summary>
    public SceneObject[] myDisableIfPopupFullscreen = [];

    /// <summary>Hidden while any window is open or waits.</summary>
    public SceneObject[] myDisableIfPopup = [];

    protected override void WhenStarted() =>
        this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), HandleWindowChanged);

    void HandleWindowChanged()
    {
        var manager = WindowManager.Instance;
        foreach (var obj in myDisableIfPopupFullscreen) obj.Active = !manager.HasFullscreenWindow();
        foreach (var obj in myDisableIfPopup) obj.Active = !manager.HasWindowPopup();
    }
}
