namespace Engine;

/// <summary>Adds all voices into one stream of sound.</summary>
public static class Mixer
{
    public const int Rate = 48000;

    /// <summary>More sounds at once are only noise: the one that would be missed least gives way, of those that don't loop.</summary>
    const int MaxVoices = 32;

    /// <summary>What begins so close together is one sound: eight toys hit at once would else add up to a bang.</summary>
    const int SimultaneousSamples = Rate * 30 / 1000;

    /// <summary>
    /// What a toy repeats so soon is hardly louder than once: a shower of coins is no bomb. What others do makes nobody softer.
    /// </summary>
    const int RepeatSamples = Rate / 2;

    /// <summary>A source at half its volume, where the player's settings begin, plays a sound as loud as it was made.</summary>
    const float Gain = 2;

    /// <summary>
    /// No sample becomes larger. What would turns everything down, and that comes back by this much a sample: within a tenth of a second.
    /// </summary>
    const float Top = 0.95f, Release = 0.9998f;

    static readonly Lock voicesLock = new();
    static readonly List<Voice> voices = [];
    static readonly float[] silence = new float[4096];
    static double pendingSamples;
    static float peak;

    /// <summary>Whether a device takes the sound. Without one the voices go on silently with the frames.</summary>
    internal static bool HasDevice { get; set; }

    /// <summary>Gets all that is mixed while there is no device; a script can write it to a file.</summary>
    public static Action<ReadOnlySpan<float>>? OfflineOutput { get; set; }

    public static int VoiceCount { get { lock (voicesLock) return voices.Count; } }

    /// <returns>None if it would not be heard among the others.</returns>
    internal static Voice? Play(SoundClip clip, bool loops, bool inWorld, float left, float right, SceneObject? maker = null)
    {
        var voice = new Voice(clip, maker) { Loops = loops, InWorld = inWorld, Left = left, Right = right };
        lock (voicesLock)
        {
            if (!loops && FindVoiceToReplace(voice) is { } rival)
            {
                if (rival.Weight > voice.Weight)
                {
                    voice.End();
                    return null;
                }
                rival.Stop();
            }
            if (!loops) voice.RepeatGain = 1 / MathF.Sqrt(1 + CountRepeats(voice));
            voices.Add(voice);
        }
        return voice;
    }

    static int CountRepeats(Voice voice)
    {
        // The interface and the robot's speech say each thing once.
        if (voice.Maker == null) return 0;
        var count = 0;
        foreach (var other in voices)
            if (other.Clip == voice.Clip && other.Maker == voice.Maker && other.PlayedSamples < RepeatSamples && !other.IsStopping) count++;
        return count;
    }

    /// <summary>The one that can't sound beside a new one: its twin, or the least of too many.</summary>
    static Voice? FindVoiceToReplace(Voice voice)
    {
        var count = 0;
        Voice? least = null;
        foreach (var other in voices)
        {
            if (other.IsStopping || other.IsSuppressed) continue;
            count++;
            if (other.Loops) continue;
            if (other.Clip == voice.Clip && other.PlayedSamples < SimultaneousSamples) return other;
            if (least == null || other.Weight < least.Weight) least = other;
        }
        return count < MaxVoices ? null : least;
    }

    /// <summary>Where twenty cells burn, one hears the nearest.</summary>
    static bool HasLouderDuplicate(Voice voice)
    {
        if (!voice.Loops || !voice.InWorld) return false;
        var isBefore = true;
        foreach (var other in voices)
        {
            if (other == voice)
            {
                isBefore = false;
                continue;
            }
            if (other.Clip != voice.Clip || !other.Loops || !other.InWorld || other.IsStopping) continue;
            // Of those that are equally loud, the first is heard.
            if (other.Volume > voice.Volume || isBefore && other.Volume == voice.Volume) return true;
        }
        return false;
    }

    /// <summary>Fills a buffer with left and right samples in turn.</summary>
    public static void Mix(Span<float> into)
    {
        into.Clear();
        lock (voicesLock)
        {
            foreach (var voice in voices) voice.IsSuppressed = HasLouderDuplicate(voice);
            foreach (var voice in voices) voice.MixInto(into);
            voices.RemoveAll(static voice => voice.IsOver);
        }
        for (var i = 0; i < into.Length; i += 2)
        {
            var (left, right) = (into[i] * Gain, into[i + 1] * Gain);
            peak = MathF.Max(MathF.Max(MathF.Abs(left), MathF.Abs(right)), peak * Release);
            var fit = peak > Top ? Top / peak : 1;
            (into[i], into[i + 1]) = (left * fit, right * fit);
        }
    }

    /// <summary>Keeps time where there is no device.</summary>
    internal static void Advance(double seconds)
    {
        if (HasDevice) return;
        pendingSamples += seconds * Rate;
        while (pendingSamples >= 1)
        {
            var count = (int)Math.Min(pendingSamples, silence.Length / 2);
            pendingSamples -= count;
            Mix(silence.AsSpan(0, count * 2));
            OfflineOutput?.Invoke(silence.AsSpan(0, count * 2));
        }
    }

    internal static void Reset()
    {
        lock (voicesLock)
        {
            foreach (var voice in voices) voice.End();
            voices.Clear();
            peak = 0;
        }
    }
}
