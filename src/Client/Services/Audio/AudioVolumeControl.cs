using Engine;

namespace Client;

/// <summary>Makes a source as loud as the player wants that kind of sound to be.</summary>
public abstract class AudioVolumeControl : Component
{
    public AudioSource myAudioSource;
    public float myVolume = 1;

    /// <summary>The setting that the source follows.</summary>
    protected abstract string Setting { get; }

    protected override void WhenCreated()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), SettingChangedHandler);
        UpdateVolume();
    }

    public void UpdateVolume() => myAudioSource.SetVolume(SettingManager.Instance.GetValue<float>(Setting) * myVolume);

    void SettingChangedHandler(string key)
    {
        if (key == Setting) UpdateVolume();
    }
}

/// <summary>For a source of the scene that counts as sound.</summary>
public sealed class SoundControl : AudioVolumeControl
{
    protected override string Setting => SettingManager.SOUND;
}
