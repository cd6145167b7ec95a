using Engine;

namespace Client;

/// <summary>Gives a flat object the rotation of the camera, so that it always faces the viewer.</summary>
[LateOrder(60)]
public sealed class Billboard : Component
{
    protected override void LateFrame()
    {
        if (Camera.Main is { } camera) Obj.Rotation = camera.Obj.Rotation;
    }
}
