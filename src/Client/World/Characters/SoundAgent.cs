using Common;
using Engine;

namespace Client;

public enum CharacterSoundType { Damage, Attack, Die }

/// <summary>The voice of a character.</summary>
public sealed class SoundAgent : Component
{
    CharacterSoundType myPreSoundType;
    double myPrePlayTime;

    public AudioSource myAudioSource;
    public SoundClip[] myDamageSounds = [], myAttackSounds = [], myDieSounds = [];

    /// <summary>Seconds before a sound of the same kind comes again.</summary>
    public float myMinDuration = 2;

    /// <summary>Is heard equally loud from everywhere.</summary>
    public bool my2D;

    protected override void WhenCreated() => myAudioSource.InWorld = !my2D;

    /// <param name="index">Which of the sounds; below 0 any.</param>
    /// <param name="force">Plays it even if one of its kind was heard just now.</param>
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
