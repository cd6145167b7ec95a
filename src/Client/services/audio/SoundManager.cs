using Engine;

namespace Client;

/// <summary>Plays the sounds of the interface, one at a time.</summary>
public sealed class SoundManager : Component
{
    public AudioSource myAudioSource;
    public float myVolume = 1;

    public static SoundManager? Instance { get; private set; }

    /// <summary>Plays a sound in place of the one before.</summary>
    public void Play(SoundClip? clip, float volume)
    {
        myVolume = volume;
        UpdateVolume();
        myAudioSource.Clip = clip;
        myAudioSource.Play();
    }

    public void Stop()
    {
        myVolume = 0;
        UpdateVolume();
    }

    protected override void WhenCreated()
    {
        Instance = this;
        SettingManager.Instance.OnSettingChanged += SettingChangedHandler;
    }

    protected override void WhenStarted() => UpdateVolume();

    protected override void WhenDestroyed()
    {
        Instance = null;
        SettingManager.Instance.OnSettingChanged -= SettingChangedHandler;
    }

    void UpdateVolume() => myAudioSource.SetVolume(myVolume * SettingManager.Instance.Sound);

    void SettingChangedHandler(string key)
    {
        if (key == SettingManager.SOUND) UpdateVolume();
    }
}
