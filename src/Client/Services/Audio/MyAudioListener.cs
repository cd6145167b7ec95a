using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Places the audio listener at the object that the camera follows, or at the camera if it follows none.</summary>
[LateOrder(10)]
public sealed class MyAudioListener : Component
{
    /// <summary>Offset from the followed object, in its local space.</summary>
    public Vector3 Offset;

    public static MyAudioListener? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;
    protected override void WhenDestroyed() => Instance = null;

    protected override void LateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var followed = FollowCameraController.Instance?.FollowObj;
        Obj.Position = followed == null ? camera.Obj.Position : followed.Position + Space.Rotate(followed.Rotation, Offset);
        Obj.Rotation = camera.Obj.Rotation;
    }
}
