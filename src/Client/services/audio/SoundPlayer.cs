using Engine;

namespace Client;

/// <summary>Plays one sound at a time. There is one player of each kind.</summary>
public abstract class SoundPlayer<T> : SourceControl where T : SoundPlayer<T>
{
    public static T? Instance { get; private set; }

    protected override string Setting => SettingManager.SOUND;

    /// <summary>Plays a sound in place of the one before.</summary>
    public void Play(SoundClip? clip, float volume)
    {
        myVolume = volume;
        UpdateVolume();
        myAudioSource.Clip = clip;
        myAudioSource.Play();
    }

    /// <summary>Is silent until the next sound.</summary>
    public void Stop()
    {
        myVolume = 0;
        UpdateVolume();
    }

    protected override void WhenCreated()
    {
        Instance = (T)this;
        base.WhenCreated();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (Instance == this) Instance = null;
    }
}
