using Engine;

namespace Client;

/// <summary>Parts of a scene that are hidden while windows are open.</summary>
public sealed class DisableIfOverlap : Component
{
    /// <summary>Hidden while a full-screen window is open.</summary>
    public SceneObject[] myDisableIfPopupFullscreen = [];

    /// <summary>Hidden while any window is open or queued.</summary>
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
