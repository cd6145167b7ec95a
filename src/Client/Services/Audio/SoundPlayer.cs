using Engine;

namespace Client;

/// <summary>Plays one sound at a time.</summary>
public abstract class SoundPlayer : AudioVolumeControl
{
    protected override string Setting => SettingManager.SOUND;

    /// <summary>The frame in which the last sound began; long ago before the first.</summary>
    public long LastPlayedFrame { get; private set; } = -100;

    /// <summary>Plays a sound in place of the one before.</summary>
    public void Play(SoundClip? clip, float volume)
    {
        myVolume = volume;
        UpdateVolume();
        myAudioSource.Clip = clip;
        myAudioSource.Play();
        if (clip != null) LastPlayedFrame = Time.Frame;
    }

    /// <summary>Is silent until the next sound.</summary>
    public void Stop()
    {
        myVolume = 0;
        UpdateVolume();
    }
}
