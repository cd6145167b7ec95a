using Engine;

namespace Client;

/// <summary>Turns a flat thing of the world as the camera is turned.</summary>
[LateOrder(60)]
public sealed class Billboard : Component
{
    protected override void LateFrame()
    {
        if (Camera.Main is { } camera) Obj.Rotation = camera.Obj.Rotation;
    }
}
