using Engine;

namespace Client;

/// <summary>Reasons to disable the camera of the robot's screen.</summary>
public enum RobotScreenCameraFlag { WindowOpen, Invisible }

/// <summary>Camera that draws the pages of the robot's screen. It is disabled while nobody can see them.</summary>
public sealed class RobotScreenCamera : Component
{
    Camera myCamera = null!;
    int _flag;

    public static RobotScreenCamera? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        myCamera = Obj.Get<Camera>()!;
    }

    protected override void WhenStarted()
    {
        this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), HandleWindowChanged);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void SwitchCamera() => myCamera.Enabled = _flag == 0;

    public void DisableCamera(RobotScreenCameraFlag reason)
    {
        SetFlag(reason, true);
        SwitchCamera();
    }

    public void EnableCamera(RobotScreenCameraFlag reason)
    {
        SetFlag(reason, false);
        SwitchCamera();
    }

    /// <summary>Sets or clears a reason. The camera doesn't change until <see cref="SwitchCamera"/> is called.</summary>
    public void SetFlag(RobotScreenCameraFlag reason, bool on)
    {
        var bit = 1 << (int)reason;
        _flag = on ? _flag | bit : _flag & ~bit;
    }

    void HandleWindowChanged()
    {
        SetFlag(RobotScreenCameraFlag.WindowOpen, WindowManager.Instance.HasCoveringWindow());
        SwitchCamera();
    }
}
