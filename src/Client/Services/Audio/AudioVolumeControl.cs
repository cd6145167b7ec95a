using Engine;

namespace Client;

/// <summary>Applies one of the player's volume settings to an audio source.</summary>
public abstract class AudioVolumeControl : Component
{
    public AudioSource myAudioSource;
    public float myVolume = 1;

    protected abstract string SettingKey { get; }

    protected override void WhenCreated()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), SettingChangedHandler);
        UpdateVolume();
    }

    public void UpdateVolume() => myAudioSource.SetVolume(SettingManager.Instance.GetValue<float>(SettingKey) * myVolume);

    void SettingChangedHandler(string key)
    {
        if (key == SettingKey) UpdateVolume();
    }
}

/// <summary>Applies the sound volume to a source in the scene.</summary>
public sealed class SoundControl : AudioVolumeControl
{
    protected override string SettingKey => SettingManager.SOUND;
}
