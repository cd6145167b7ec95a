using System.Buffers;

namespace Engine;

/// <summary>A sound that is being played. The game's thread controls it, and the audio thread mixes it.</summary>
public sealed class Voice
{
    readonly Recording recording;
    readonly SoundStream stream;
    readonly int channels;
    readonly float step;
    readonly float[] block;
    int blockFrames, blockAt;
    float sampleFraction, currentLeft, currentRight;
    bool hasStarted;
    volatile bool isStopping;

    internal Voice(SoundClip clip, SceneObject? maker)
    {
        (Clip, Maker) = (clip, maker);
        recording = clip.ChooseRecording(maker);
        stream = recording.Play();
        channels = recording.Channels;
        step = recording.Rate / (float)Mixer.Rate;
        // Reuse the buffers, because sounds such as footsteps and hits are frequent.
        block = ArrayPool<float>.Shared.Rent(1024 * channels);
    }

    public SoundClip Clip { get; }

    /// <summary>The object that makes the sound; null for the interface.</summary>
    public SceneObject? Maker { get; }
    public bool Loops { get; internal set; }
    public bool HasEnded { get; private set; }

    /// <summary>Whether the sound has a position in the world. Speech, music and the interface have none and are more important.</summary>
    internal bool InWorld { get; init; }

    internal bool IsStopping => isStopping;

    /// <summary>Whether the voice is muted because another source plays the same loop louder.</summary>
    internal bool IsSuppressed { get; set; }

    bool IsSilent => isStopping || IsSuppressed;

    /// <summary>Number of stereo samples mixed so far.</summary>
    internal int PlayedSamples { get; private set; }

    /// <summary>Volume at the left and the right ear.</summary>
    internal volatile float Left = 1, Right = 1;

    /// <summary>Factor that lowers the volume of quickly repeated sounds.</summary>
    internal float RepeatGain { get; set; } = 1;

    internal float Volume => Left + Right;

    /// <summary>Importance of the voice when there are too many.</summary>
    internal float Weight => (InWorld ? 0 : 100) + Volume * recording.Loudness;

    /// <summary>Fades the sound out within a few hundredths of a second, to avoid a click.</summary>
    public void Stop() => isStopping = true;

    /// <summary>Adds the voice to a buffer of interleaved left and right samples.</summary>
    internal void MixInto(Span<float> mix)
    {
        if (HasEnded) return;
        if (!stream.IsReady)
        {
            if (isStopping) End();
            return;
        }
        if (!hasStarted)
        {
            hasStarted = true;
            if (!IsSilent) (currentLeft, currentRight) = (Left * RepeatGain, Right * RepeatGain);
        }
        PlayedSamples += mix.Length / 2;
        if (IsSuppressed && !isStopping && currentLeft + currentRight < 0.002f) return;
        for (var i = 0; i < mix.Length; i += 2)
        {
            // Volume changes are smoothed over many samples.
            currentLeft += ((IsSilent ? 0 : Left * RepeatGain) - currentLeft) * 0.004f;
            currentRight += ((IsSilent ? 0 : Right * RepeatGain) - currentRight) * 0.004f;
            var hasFadedOut = isStopping && currentLeft + currentRight < 0.002f;
            var hasSamples = blockAt + 1 < blockFrames || Fill();
            if (hasFadedOut || !hasSamples)
            {
                End();
                return;
            }
            var index = blockAt * channels;
            var left = block[index] + (block[index + channels] - block[index]) * sampleFraction;
            var right = channels == 1 ? left : block[index + 1] + (block[index + 3] - block[index + 1]) * sampleFraction;
            mix[i] += left * currentLeft;
            mix[i + 1] += right * currentRight;
            sampleFraction += step;
            var wholeFrames = (int)sampleFraction;
            blockAt += wholeFrames;
            sampleFraction -= wholeFrames;
        }
    }

    /// <summary>Reads the next block. The last frame of the old one is kept at its start, because samples are interpolated.</summary>
    bool Fill()
    {
        var keep = blockFrames > 0 ? Math.Max(blockFrames - blockAt, 0) : 0;
        block.AsSpan((blockFrames - keep) * channels, keep * channels).CopyTo(block);
        var read = stream.Read(block.AsSpan(keep * channels)) / channels;
        if (read == 0 && Loops)
        {
            stream.Rewind();
            read = stream.Read(block.AsSpan(keep * channels)) / channels;
        }
        blockFrames = keep + read;
        blockAt = 0;
        return blockFrames > 1 && read > 0;
    }

    internal void End()
    {
        if (HasEnded) return;
        HasEnded = true;
        stream.Dispose();
        ArrayPool<float>.Shared.Return(block);
    }
}
