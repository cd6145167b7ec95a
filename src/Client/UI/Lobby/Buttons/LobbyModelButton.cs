using Engine;

namespace Client;

/// <summary>A button of the lobby's world. It is there only while the lobby can be used and no window lies over it.</summary>
public class LobbyModelButton : ModelButton
{
    /// <summary>Seconds after the last window. The second press of a double click was meant for that, and must not start a match.</summary>
    const float Pause = 0.25f;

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
        // What is switched off can't wait by itself.
        else WindowManager.Instance.After(Pause, () =>
        {
            if (this.IsAlive()) ActiveButton();
        });
    }
}
