using Engine;

namespace Client;

/// <summary>The robot's voice, as loud as the player wants sounds.</summary>
public sealed class RobotSound : Component
{
    AudioSource myAudioSource = null!;
    float myVolume = 1;

    public static RobotSound? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        myAudioSource = Obj.Get<AudioSource>()!;
    }

    protected override void WhenStarted()
    {
        UpdateVolume();
        SettingManager.Instance.OnSettingChanged += HandleSettingChanged;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        SettingManager.Instance.OnSettingChanged -= HandleSettingChanged;
    }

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

    public void UpdateVolume() => myAudioSource.SetVolume(myVolume * SettingManager.Instance.Sound);

    void HandleSettingChanged(string key)
    {
        if (key == SettingManager.SOUND) UpdateVolume();
    }
}
