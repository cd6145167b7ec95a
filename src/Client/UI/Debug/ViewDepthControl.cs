using Engine;

namespace Client;

/// <summary>
/// Distance between the camera and its target. The slider runs from far to near, so <see cref="myMinDepth"/> is the greater distance.
/// </summary>
public sealed class ViewDepthControl : DebugValue
{
    public float myMinDepth = 10, myMaxDepth = 1;

    protected override (float, float) Range => (myMinDepth, myMaxDepth);
    protected override string Format => "F3";

    protected override void WhenStarted()
    {
        if (FollowCameraController.Instance is not { } camera) return;
        if (camera.myInit) StartFollowing();
        else this.Listen(camera, nameof(camera.OnInit), StartFollowing);
    }

    void StartFollowing()
    {
        this.StopListening();
        Init(FollowCameraController.Instance!.GetCurrentSetting().dist);
    }

    protected override void Apply(float value)
    {
        if (FollowCameraController.Instance?.GetCurrentSetting() is { } setting) setting.maxDist = setting.dist = value;
    }
}
