using Common;
using Engine;

namespace Client;

public enum CharacterSoundType { Damage, Attack, Die }

/// <summary>Plays the voice of a character.</summary>
public sealed class SoundAgent : Component
{
    CharacterSoundType myPreSoundType;
    double myPrePlayTime;

    public AudioSource myAudioSource;
    public SoundClip[] myDamageSounds = [], myAttackSounds = [], myDieSounds = [];

    /// <summary>Minimum seconds between two sounds of the same type.</summary>
    public float myMinDuration = 2;

    /// <summary>Whether the sounds are equally loud at any distance.</summary>
    public bool my2D;

    protected override void WhenCreated() => myAudioSource.InWorld = !my2D;

    /// <param name="index">The index of the sound; a negative value selects a random one.</param>
    /// <param name="force">Whether to play the sound even if one of the same type has just been played.</param>
    public void PlaySound(CharacterSoundType type, int index, bool force)
    {
        if (!force && type == myPreSoundType && Time.Seconds - myPrePlayTime < myMinDuration) return;
        (myPreSoundType, myPrePlayTime) = (type, Time.Seconds);
        SoundClip[]? clips = type switch
        {
            CharacterSoundType.Damage => myDamageSounds,
            CharacterSoundType.Attack => myAttackSounds,
            CharacterSoundType.Die => myDieSounds,
            _ => null,
        };
        if (clips == null) LogUtils.Error($"Unsupported CharacterSoundType: {type}");
        if (clips is not { Length: > 0 }) return;
        myAudioSource.Clip = clips[index < 0 ? RandomUtils.Range(0, clips.Length) : index];
        if (myAudioSource.Enabled) myAudioSource.Play();
    }
}
