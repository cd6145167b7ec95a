using Base;
using Engine;

namespace Client;

/// <summary>Turns the front of its object to the camera.</summary>
[LateOrder(55)]
public sealed class CameraBillboard : Component
{
    /// <summary>Turns the object about the vertical axis only. Children at z &lt; 0 then appear behind the toy.</summary>
    public bool myUpright;

    protected override void WhenStarted() => LateFrame();

    protected override void LateFrame()
    {
        if (Camera.Main?.Obj is not { } camera) return;
        Obj.Rotation = (myUpright ? Space.Rotation(0, Space.Yaw(camera.Forward), 0) : camera.Rotation) * Space.Rotation(0, 180, 0);
    }
}
