namespace Client;

/// <summary>Plays the sounds of the UI, one at a time.</summary>
public sealed class SoundManager : SoundPlayer
{
    public static SoundManager Instance { get; private set; } = null!;

    protected override void WhenCreated()
    {
        Instance = this;
        base.WhenCreated();
    }
}
