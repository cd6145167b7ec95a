using Engine;

namespace Client;

/// <summary>Plays one sound at a time.</summary>
public abstract class SoundPlayer : AudioVolumeControl
{
    protected override string SettingKey => SettingManager.SOUND;

    /// <summary>Frame in which the last sound started; negative before the first one.</summary>
    public long LastPlayedFrame { get; private set; } = -100;

    /// <summary>Plays a sound, replacing the previous one.</summary>
    public void Play(SoundClip? clip, float volume)
    {
        myVolume = volume;
        UpdateVolume();
        myAudioSource.Clip = clip;
        myAudioSource.Play();
        if (clip != null) LastPlayedFrame = Time.Frame;
    }

    /// <summary>Silences the current sound.</summary>
    public void Stop()
    {
        myVolume = 0;
        UpdateVolume();
    }
}
