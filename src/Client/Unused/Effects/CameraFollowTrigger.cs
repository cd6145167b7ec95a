namespace Client;

/// <summary>Replaces the settings of the camera while the effect lasts.</summary>
public sealed class CameraFollowTrigger : CameraTrigger
{
    public CameraSetting mySetting = new();

    public CameraFollowTrigger() => myFadeinTime = 0.5f;

    protected override CameraSetting GetTargetSetting(CameraSetting before) => mySetting;
}
