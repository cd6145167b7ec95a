namespace Client;

/// <summary>For a source of the scene that counts as music.</summary>
public sealed class MusicControl : AudioVolumeControl
{
    protected override string Setting => SettingManager.MUSIC;
}
