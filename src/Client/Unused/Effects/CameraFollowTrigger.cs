namespace Client;

/// <summary>Lets the camera look quite another way.</summary>
public sealed class CameraFollowTrigger : CameraTrigger
{
    public CameraSetting mySetting = new();

    public CameraFollowTrigger() => myFadeinTime = 0.5f;

    protected override CameraSetting GetTargetSetting(CameraSetting before) => mySetting;
}
