using Base;
using Engine;

namespace Client;

/// <summary>Turns the front of its object towards the camera without tilting it.</summary>
[LateOrder(60)]
public sealed class FaceToCamera : Component
{
    protected override void LateFrame()
    {
        if (Camera.Main is { } camera) Obj.Rotation = Space.Rotation(0, camera.Obj.Angles.Y + 180, 0);
    }
}
