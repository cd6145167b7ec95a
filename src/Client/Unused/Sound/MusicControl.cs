namespace Client;

/// <summary>Applies the player's music volume to an audio source.</summary>
public sealed class MusicControl : AudioVolumeControl
{
    protected override string SettingKey => SettingManager.MUSIC;
}
