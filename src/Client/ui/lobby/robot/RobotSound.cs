namespace Client;

/// <summary>The robot's voice.</summary>
public sealed class RobotSound : SoundPlayer
{
    public static RobotSound? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        base.WhenCreated();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (Instance == this) Instance = null;
    }
}
