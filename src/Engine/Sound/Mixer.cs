namespace Engine;

/// <summary>Mixes all voices into one stereo stream.</summary>
public static class Mixer
{
    public const int Rate = 48000;

    /// <summary>
    /// Above this number, the least important sound that doesn't loop is dropped, because more sounds would only be noise.
    /// </summary>
    const int MaxVoices = 32;

    /// <summary>A sound that is started repeatedly within 30 ms plays once. Otherwise eight simultaneous hits would cause a bang.</summary>
    const int SimultaneousSamples = Rate * 30 / 1000;

    /// <summary>
    /// A sound that the same maker repeats within half a second is played more softly, so that a shower of coins doesn't sound like a bomb.
    /// Sounds of other makers have no influence.
    /// </summary>
    const int RepeatSamples = Rate / 2;

    /// <summary>Half volume, the default of the player's settings, plays a sound at its original loudness.</summary>
    const float Gain = 2;

    /// <summary>
    /// Limits the output: no sample exceeds <see cref="MaxAmplitude"/>. A louder one lowers the whole volume, which recovers by the factor
    /// <see cref="LimiterRelease"/> per sample, within about a tenth of a second.
    /// </summary>
    const float MaxAmplitude = 0.95f, LimiterRelease = 0.9998f;

    static readonly Lock voicesLock = new();
    static readonly List<Voice> voices = [];
    static readonly float[] silence = new float[4096];
    static double pendingSamples;
    static float peak;

    /// <summary>Whether an audio device plays the output. Without one, the voices advance silently with the frames.</summary>
    internal static bool HasDevice { get; set; }

    /// <summary>
    /// Whether files are opened and decoded on other threads, so that no frame has to wait. Otherwise this happens immediately, so that the
    /// output depends only on the frames.
    /// </summary>
    internal static bool DecodesInBackground { get; set; }

    /// <summary>Receives the output while there is no device, for example to write it to a file.</summary>
    public static Action<ReadOnlySpan<float>>? OfflineOutput { get; set; }

    public static int VoiceCount { get { lock (voicesLock) return voices.Count; } }

    /// <returns>Null if the sound wouldn't be heard among the others.</returns>
    internal static Voice? Play(SoundClip clip, bool loops, bool inWorld, float left, float right, SceneObject? maker = null)
    {
        var voice = new Voice(clip, maker) { Loops = loops, InWorld = inWorld, Left = left, Right = right };
        lock (voicesLock)
        {
            if (!loops && FindVoiceToReplace(voice) is { } replaced)
            {
                if (replaced.Weight > voice.Weight)
                {
                    voice.End();
                    return null;
                }
                replaced.Stop();
            }
            if (!loops) voice.RepeatGain = 1 / MathF.Sqrt(1 + CountRepeats(voice));
            voices.Add(voice);
        }
        return voice;
    }

    static int CountRepeats(Voice voice)
    {
        // Sounds of the interface and speech have no maker and are never softened.
        if (voice.Maker == null) return 0;
        var count = 0;
        foreach (var other in voices)
            if (other.Clip == voice.Clip && other.Maker == voice.Maker && other.PlayedSamples < RepeatSamples && !other.IsStopping) count++;
        return count;
    }

    /// <summary>
    /// Returns the voice that competes with a new one: a voice that has just started the same sound or, if there are too many voices, the
    /// least important one. Returns null if there is none.
    /// </summary>
    static Voice? FindVoiceToReplace(Voice voice)
    {
        var count = 0;
        Voice? leastImportant = null;
        foreach (var other in voices)
        {
            if (other.IsStopping || other.IsSuppressed) continue;
            count++;
            if (other.Loops) continue;
            if (other.Clip == voice.Clip && other.PlayedSamples < SimultaneousSamples) return other;
            if (leastImportant == null || other.Weight < leastImportant.Weight) leastImportant = other;
        }
        return count < MaxVoices ? null : leastImportant;
    }

    /// <summary>Whether another source plays the same loop louder. Of twenty fires, only the nearest is heard.</summary>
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
            // Among equally loud voices, only the first is heard.
            if (other.Volume > voice.Volume || isBefore && other.Volume == voice.Volume) return true;
        }
        return false;
    }

    /// <summary>Fills a buffer with interleaved left and right samples.</summary>
    public static void Mix(Span<float> buffer)
    {
        buffer.Clear();
        lock (voicesLock)
        {
            foreach (var voice in voices) voice.IsSuppressed = HasLouderDuplicate(voice);
            foreach (var voice in voices) voice.MixInto(buffer);
            voices.RemoveAll(static voice => voice.HasEnded);
        }
        for (var i = 0; i < buffer.Length; i += 2)
        {
            var (left, right) = (buffer[i] * Gain, buffer[i + 1] * Gain);
            peak = MathF.Max(MathF.Max(MathF.Abs(left), MathF.Abs(right)), peak * LimiterRelease);
            var scale = peak > MaxAmplitude ? MaxAmplitude / peak : 1;
            (buffer[i], buffer[i + 1]) = (left * scale, right * scale);
        }
    }

    /// <summary>Advances the voices with the frames while there is no device.</summary>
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
