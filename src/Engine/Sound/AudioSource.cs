namespace Engine;

/// <summary>
/// Identifies the character that makes the sounds of all audio sources on this object and its descendants. A <see cref="SoundClip"/> with a
/// scale keeps a separate step for each character.
/// </summary>
public interface ISoundMaker
{
    SceneObject Maker { get; }
}

/// <summary>Plays sounds. Sounds in the world fade with the distance to the listener.</summary>
public sealed class AudioSource : Component
{
    readonly List<(Voice Voice, float Volume)> oneShots = [];
    Voice? voice;

    public SoundClip? Clip;
    public float Volume = 1;
    public bool Loop;

    /// <summary>Whether the clip starts playing when the component is enabled.</summary>
    public bool PlayOnStart;

    /// <summary>Whether the sound comes from the object's position in the world.</summary>
    public bool InWorld;

    /// <summary>
    /// A sound in the world has full volume up to the distance <see cref="Near"/>, and can't be heard beyond <see cref="Far"/>.
    /// </summary>
    public float Near = 3.6f, Far = 8.5f;

    public bool IsPlaying => voice is { HasEnded: false };

    /// <summary>Plays the clip from its start, instead of the one that is playing. Without a clip, it only stops that one.</summary>
    public void Play()
    {
        Stop();
        if (Clip == null || !this.IsEnabledInTree()) return;
        var (left, right) = StereoVolume(Volume);
        voice = Mixer.Play(Clip, Loop, InWorld, left, right, Maker);
    }

    public void Stop()
    {
        voice?.Stop();
        voice = null;
    }

    /// <summary>Plays another sound in addition to the clip.</summary>
    public void PlayOnce(SoundClip? clip, float volume = 1)
    {
        if (clip == null || !this.IsEnabledInTree()) return;
        var (left, right) = StereoVolume(Volume * volume);
        if (left + right <= 0) return;
        if (Mixer.Play(clip, false, InWorld, left, right, Maker) is { } playing) oneShots.Add((playing, volume));
    }

    protected internal override void WhenEnabled()
    {
        if (PlayOnStart) Play();
    }

    protected internal override void WhenDisabled()
    {
        Stop();
        foreach (var (playing, _) in oneShots) playing.Stop();
        oneShots.Clear();
    }

    protected internal override void LateFrame()
    {
        if (voice is { HasEnded: true }) voice = null;
        if (voice != null)
        {
            voice.Loops = Loop;
            (voice.Left, voice.Right) = StereoVolume(Volume);
        }
        for (var i = oneShots.Count - 1; i >= 0; i--)
            if (oneShots[i].Voice.HasEnded) oneShots.RemoveAt(i);
            else (oneShots[i].Voice.Left, oneShots[i].Voice.Right) = StereoVolume(Volume * oneShots[i].Volume);
    }

    SceneObject? Maker => Obj.FindInParents<ISoundMaker>()?.Maker;

    (float, float) StereoVolume(float volume)
    {
        if (!InWorld) return (volume, volume);
        var (left, right) = AudioListener.GetStereoGain(Obj.Position, Near, Far);
        return (left * volume, right * volume);
    }
}
