namespace Client;

/// <summary>The robot's voice, where there is a robot. The music makes room for it.</summary>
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
