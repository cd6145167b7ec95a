namespace Client;

/// <summary>Voice of the robot. The music is quieter while the robot speaks.</summary>
public sealed class RobotSound : SoundPlayer
{
    public static RobotSound? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        base.WhenCreated();
    }

    protected override void WhenDestroyed() => Instance = null;

    protected override void EachFrame()
    {
        if (myAudioSource.IsPlaying) BgmManager.Instance.Duck();
    }
}
