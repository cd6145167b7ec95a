namespace Engine;

/// <summary>
/// Stands on the object of a source, or above it, and says who makes its sounds. On a scale each of them climbs by himself.
/// </summary>
public interface ISoundMaker
{
    SceneObject Maker { get; }
}

/// <summary>Plays sounds, as loud as the fields say; in the world it fades with the distance to the listener.</summary>
public sealed class AudioSource : Component
{
    readonly List<(Voice Voice, float Volume)> extra = [];
    Voice? voice;

    public SoundClip? Clip;
    public float Volume = 1;
    public bool Loop;

    /// <summary>Begins with the component.</summary>
    public bool PlayOnStart;

    /// <summary>Whether the sound comes from the object's place in the world.</summary>
    public bool InWorld;

    /// <summary>Up to the first distance a sound of the world is as loud as can be; beyond the second one hears nothing.</summary>
    public float Near = 3.6f, Far = 8.5f;

    public bool IsPlaying => voice is { IsOver: false };

    /// <summary>Plays the clip from its start; without a clip nothing happens.</summary>
    public void Play()
    {
        Stop();
        if (Clip == null || !this.IsInPlay()) return;
        var (left, right) = Loudness(Volume);
        voice = Mixer.Play(Clip, Loop, InWorld, left, right, Maker);
    }

    public void Stop()
    {
        voice?.Stop();
        voice = null;
    }

    /// <summary>Plays another sound beside the clip.</summary>
    public void PlayOnce(SoundClip? clip, float volume = 1)
    {
        if (clip == null || !this.IsInPlay()) return;
        var (left, right) = Loudness(Volume * volume);
        if (left + right <= 0) return;
        if (Mixer.Play(clip, false, InWorld, left, right, Maker) is { } playing) extra.Add((playing, volume));
    }

    protected internal override void WhenEnabled()
    {
        if (PlayOnStart) Play();
    }

    protected internal override void WhenDisabled()
    {
        Stop();
        foreach (var (playing, _) in extra) playing.Stop();
        extra.Clear();
    }

    protected internal override void LateFrame()
    {
        if (voice is { IsOver: true }) voice = null;
        if (voice != null)
        {
            voice.Loops = Loop;
            (voice.Left, voice.Right) = Loudness(Volume);
        }
        for (var i = extra.Count - 1; i >= 0; i--)
            if (extra[i].Voice.IsOver) extra.RemoveAt(i);
            else (extra[i].Voice.Left, extra[i].Voice.Right) = Loudness(Volume * extra[i].Volume);
    }

    SceneObject? Maker => Obj.GetAbove<ISoundMaker>()?.Maker;

    (float, float) Loudness(float volume)
    {
        if (!InWorld) return (volume, volume);
        var (left, right) = AudioListener.Hear(Obj.Position, Near, Far);
        return (left * volume, right * volume);
    }
}
