using System.Numerics;
using Engine;

namespace Client;

/// <summary>Puts the player's ears where the camera looks.</summary>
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
        // waits for FollowCameraController: the position of what it follows plus Offset, turned as that is
        (Obj.Position, Obj.Rotation) = (camera.Obj.Position, camera.Obj.Rotation);
    }
}
