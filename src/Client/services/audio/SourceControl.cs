using Engine;

namespace Client;

/// <summary>Makes the source on its object as loud as the player wants that kind of sound to be.</summary>
public abstract class SourceControl : Component
{
    public float myVolume = 1;

    AudioSource? source;

    /// <summary>The setting that the source follows.</summary>
    protected abstract string Setting { get; }

    protected override void WhenCreated()
    {
        source = Obj.Get<AudioSource>();
        SettingManager.Instance.OnSettingChanged += SettingChangedHandler;
        SettingChangedHandler(Setting);
    }

    protected override void WhenDestroyed() => SettingManager.Instance.OnSettingChanged -= SettingChangedHandler;

    void SettingChangedHandler(string key)
    {
        if (key == Setting) source?.SetVolume(SettingManager.Instance.GetValue<float>(Setting) * myVolume);
    }
}

/// <summary>For a source of the scene that counts as music.</summary>
public sealed class MusicControl : SourceControl
{
    protected override string Setting => SettingManager.MUSIC;
}

/// <summary>For a source of the scene that counts as sound.</summary>
public sealed class SoundControl : SourceControl
{
    protected override string Setting => SettingManager.SOUND;
}
