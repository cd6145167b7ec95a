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
    float between, shownLeft, shownRight;
    bool begun;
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
    internal bool IsHushed { get; set; }

    bool IsSilent => stopping || IsHushed;

    /// <summary>How many moments of it have been mixed.</summary>
    internal int Age { get; private set; }

    /// <summary>How loud it comes out at the left and at the right.</summary>
    internal volatile float Left = 1, Right = 1;

    /// <summary>How much of that is left to it beside others like it.</summary>
    internal float Part { get; set; } = 1;

    internal float Volume => Left + Right;

    /// <summary>How much one would miss it.</summary>
    internal float Weight => (InWorld ? 0 : 100) + Volume * recording.Loudness;

    /// <summary>Fades out within a few thousandths of a second, so that nothing clicks.</summary>
    public void Stop() => stopping = true;

    /// <summary>Adds the voice to a mix of left and right samples in turn.</summary>
    internal void AddTo(Span<float> mix)
    {
        if (IsOver) return;
        if (!stream.IsReady)
        {
            if (stopping) End();
            return;
        }
        if (!begun)
        {
            begun = true;
            if (!IsSilent) (shownLeft, shownRight) = (Left * Part, Right * Part);
        }
        Age += mix.Length / 2;
        if (IsHushed && !stopping && shownLeft + shownRight < 0.002f) return;
        for (var i = 0; i < mix.Length; i += 2)
        {
            // Changes of loudness are spread over some samples.
            shownLeft += ((IsSilent ? 0 : Left * Part) - shownLeft) * 0.004f;
            shownRight += ((IsSilent ? 0 : Right * Part) - shownRight) * 0.004f;
            var isOut = stopping && shownLeft + shownRight < 0.002f;
            var goesOn = blockAt + 1 < blockFrames || Fill();
            if (isOut || !goesOn)
            {
                End();
                return;
            }
            var at = blockAt * channels;
            var left = block[at] + (block[at + channels] - block[at]) * between;
            var right = channels == 1 ? left : block[at + 1] + (block[at + 3] - block[at + 1]) * between;
            mix[i] += left * shownLeft;
            mix[i + 1] += right * shownRight;
            between += step;
            var whole = (int)between;
            blockAt += whole;
            between -= whole;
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
