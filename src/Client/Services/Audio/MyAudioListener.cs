using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Puts the player's ears where the camera looks: to what it follows.</summary>
[LateOrder(10)]
public sealed class MyAudioListener : Component
{
    /// <summary>From what the camera follows to the ears, seen from there.</summary>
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
