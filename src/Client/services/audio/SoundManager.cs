namespace Client;

/// <summary>Plays the sounds of the interface, one at a time.</summary>
public sealed class SoundManager : SoundPlayer
{
    public static SoundManager? Instance { get; private set; }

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
