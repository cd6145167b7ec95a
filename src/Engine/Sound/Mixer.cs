namespace Engine;

/// <summary>Adds all voices into one stream of sound.</summary>
public static class Mixer
{
    public const int Rate = 48000;

    /// <summary>More sounds at once are only noise: the oldest one that doesn't loop gives way.</summary>
    const int MostVoices = 32;

    static readonly Lock mixing = new();
    static readonly List<Voice> voices = [];
    static readonly float[] silence = new float[4096];
    static double owed;

    /// <summary>Whether a device takes the sound. Without one the voices go on silently with the frames.</summary>
    internal static bool HasDevice { get; set; }

    /// <summary>Gets all that is mixed while there is no device; a script can write it to a file.</summary>
    public static Action<ReadOnlySpan<float>>? Heard { get; set; }

    public static int VoiceCount { get { lock (mixing) return voices.Count; } }

    internal static Voice Play(SoundClip clip, bool loops, float left, float right)
    {
        var voice = new Voice(clip) { Loops = loops, Left = left, Right = right };
        lock (mixing)
        {
            if (voices.Count >= MostVoices && voices.Find(old => !old.Loops) is { } oldest)
            {
                oldest.End();
                voices.Remove(oldest);
            }
            voices.Add(voice);
        }
        return voice;
    }

    /// <summary>Fills a buffer with left and right samples in turn.</summary>
    public static void Mix(Span<float> into)
    {
        into.Clear();
        lock (mixing)
        {
            foreach (var voice in voices) voice.AddTo(into);
            voices.RemoveAll(static voice => voice.IsOver);
        }
        // Loud moments are pressed together softly rather than cut off.
        foreach (ref var sample in into)
            if (MathF.Abs(sample) > 0.7f) sample = MathF.CopySign(0.7f + 0.3f * MathF.Tanh((MathF.Abs(sample) - 0.7f) / 0.3f), sample);
    }

    /// <summary>Keeps time where there is no device.</summary>
    internal static void Advance(double seconds)
    {
        if (HasDevice) return;
        owed += seconds * Rate;
        while (owed >= 1)
        {
            var count = (int)Math.Min(owed, silence.Length / 2);
            owed -= count;
            Mix(silence.AsSpan(0, count * 2));
            Heard?.Invoke(silence.AsSpan(0, count * 2));
        }
    }

    internal static void Reset()
    {
        lock (mixing)
        {
            foreach (var voice in voices) voice.End();
            voices.Clear();
        }
    }
}
