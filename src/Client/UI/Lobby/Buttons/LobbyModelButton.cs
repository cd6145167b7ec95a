using Engine;

namespace Client;

/// <summary>3D button in the lobby. It is only active while the lobby is ready and no window covers it.</summary>
public class LobbyModelButton : ModelButton
{
    /// <summary>
    /// Seconds between the closing of a window and the activation of the button. Without this delay, the second click of a double click in
    /// the window could start a match.
    /// </summary>
    const float ActivationDelaySeconds = 0.25f;

    protected static bool HasWindow => WindowManager.Instance.HasCoveringWindow();

    protected override void WhenStarted()
    {
        this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), HandleWindowChanged);
        if (LobbyUIRoot.Instance is { } root) this.Listen(root, nameof(root.OnRootUIReady), ActiveButton);
        if (HasWindow || LobbyUIRoot.Instance is not { RootUIReady: true }) DeactiveButton();
        Init();
    }

    protected virtual void Init() { }

    public virtual void ActiveButton()
    {
        if (!HasWindow && LobbyUIRoot.Instance is { RootUIReady: true }) Obj.Active = true;
    }

    public virtual void DeactiveButton() => Obj.Active = false;

    void HandleWindowChanged()
    {
        if (HasWindow) DeactiveButton();
        // The delay runs on the window manager, because this object is inactive.
        else WindowManager.Instance.After(ActivationDelaySeconds, () =>
        {
            if (this.IsAlive()) ActiveButton();
        });
    }
}
