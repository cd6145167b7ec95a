using System.Buffers;

namespace Engine;

/// <summary>One sound that is being played. The mixer's thread reads it, the game's thread steers it.</summary>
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
    volatile bool stopping;

    internal Voice(SoundClip clip, SceneObject? maker)
    {
        (Clip, Maker) = (clip, maker);
        recording = clip.Next(maker);
        stream = recording.Play();
        channels = recording.Channels;
        step = recording.Rate / (float)Mixer.Rate;
        // Steps and hits are many: their blocks are lent out again.
        block = ArrayPool<float>.Shared.Rent(1024 * channels);
    }

    public SoundClip Clip { get; }

    /// <summary>Whose sound it is; none for the interface's.</summary>
    public SceneObject? Maker { get; }
    public bool Loops { get; internal set; }
    public bool IsOver { get; private set; }

    /// <summary>Whether it sounds from a place in the world. Speech, music and the interface don't, and matter more.</summary>
    internal bool InWorld { get; init; }

    internal bool IsStopping => stopping;

    /// <summary>The same goes round nearer to the listener, and this one waits.</summary>
    internal bool IsSuppressed { get; set; }

    bool IsSilent => stopping || IsSuppressed;

    /// <summary>How many moments of it have been mixed.</summary>
    internal int PlayedSamples { get; private set; }

    /// <summary>How loud it comes out at the left and at the right.</summary>
    internal volatile float Left = 1, Right = 1;

    /// <summary>How much of that is left to it beside others like it.</summary>
    internal float RepeatGain { get; set; } = 1;

    internal float Volume => Left + Right;

    /// <summary>How much one would miss it.</summary>
    internal float Weight => (InWorld ? 0 : 100) + Volume * recording.Loudness;

    /// <summary>Fades out within a few thousandths of a second, so that nothing clicks.</summary>
    public void Stop() => stopping = true;

    /// <summary>Adds the voice to a mix of left and right samples in turn.</summary>
    internal void MixInto(Span<float> mix)
    {
        if (IsOver) return;
        if (!stream.IsReady)
        {
            if (stopping) End();
            return;
        }
        if (!hasStarted)
        {
            hasStarted = true;
            if (!IsSilent) (currentLeft, currentRight) = (Left * RepeatGain, Right * RepeatGain);
        }
        PlayedSamples += mix.Length / 2;
        if (IsSuppressed && !stopping && currentLeft + currentRight < 0.002f) return;
        for (var i = 0; i < mix.Length; i += 2)
        {
            // Changes of loudness are spread over some samples.
            currentLeft += ((IsSilent ? 0 : Left * RepeatGain) - currentLeft) * 0.004f;
            currentRight += ((IsSilent ? 0 : Right * RepeatGain) - currentRight) * 0.004f;
            var isOut = stopping && currentLeft + currentRight < 0.002f;
            var goesOn = blockAt + 1 < blockFrames || Fill();
            if (isOut || !goesOn)
            {
                End();
                return;
            }
            var at = blockAt * channels;
            var left = block[at] + (block[at + channels] - block[at]) * sampleFraction;
            var right = channels == 1 ? left : block[at + 1] + (block[at + 3] - block[at + 1]) * sampleFraction;
            mix[i] += left * currentLeft;
            mix[i + 1] += right * currentRight;
            sampleFraction += step;
            var whole = (int)sampleFraction;
            blockAt += whole;
            sampleFraction -= whole;
        }
    }

    /// <summary>Reads on; the last frame of a block begins the next one.</summary>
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
        if (IsOver) return;
        IsOver = true;
        stream.Dispose();
        ArrayPool<float>.Shared.Return(block);
    }
}
