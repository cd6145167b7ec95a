using NVorbis;

namespace Engine;

/// <summary>A sound file. Short ones are decoded as a whole when they are first played, long ones while they play.</summary>
sealed class Recording
{
    /// <summary>Sounds up to this length are kept in memory after decoding.</summary>
    const float MaxDecodedSeconds = 12;

    /// <summary>Loudness of an average sound, assumed until a sound has been decoded.</summary>
    const float DefaultLoudness = 0.1f;

    readonly Func<byte[]> read;
    Task<DecodedSound>? samples;

    /// <param name="read">Reads the file, whose content isn't kept between uses.</param>
    public Recording(string name, Func<byte[]> read)
    {
        Name = name;
        this.read = read;
        var header = VorbisHeader.Read(read());
        Length = (float)((double)header.Frames / header.Rate);
        if (header.Channels is not (1 or 2) || header.Rate is < 8000 or > 96000 || Length is not (>= 0 and <= 20 * 60))
            throw new InvalidDataException("Sounds must be mono or stereo, sampled at 8 to 96 kHz, and at most 20 minutes long.");
        (Channels, Rate) = (header.Channels, header.Rate);
    }

    public string Name { get; }
    public float Length { get; }
    public int Channels { get; }
    public int Rate { get; }

    /// <summary>Average loudness (root mean square), from 0 to 1. Sounds that are long enough to be music count as 1.</summary>
    public float Loudness
    {
        get
        {
            if (Length > MaxDecodedSeconds) return 1;
            return samples is { IsCompletedSuccessfully: true } done ? done.Result.Loudness : DefaultLoudness;
        }
    }

    public SoundStream Play()
    {
        if (Length > MaxDecodedSeconds) return new VorbisStream(this, RunInBackground(Open));
        samples ??= RunInBackground(Decode);
        return new DecodedStream(samples, Channels);
    }

    static Task<T> RunInBackground<T>(Func<T> work) => Mixer.DecodesInBackground ? Task.Run(work) : Task.FromResult(work());

    /// <summary>Opens the file as if to play it. Logs an error if it is corrupt.</summary>
    public void Verify() => Open()?.Dispose();

    /// <returns>Null if the file is corrupt.</returns>
    VorbisReader? Open()
    {
        try
        {
            return new(new MemoryStream(read(), writable: false));
        }
        catch (Exception error)
        {
            Loop.Log.Error($"The sound {Name} is damaged and can't be played: {error.Message}");
            return null;
        }
    }

    DecodedSound Decode()
    {
        using var stream = new VorbisStream(this, Task.FromResult(Open()));
        var decoded = new short[(int)(Length * Rate) * Channels];
        var buffer = new float[4096];
        var count = 0;
        var sum = 0f;
        while (true)
        {
            var read = stream.Read(buffer.AsSpan(0, Math.Min(buffer.Length, decoded.Length - count)));
            if (read == 0) break;
            foreach (var sample in buffer.AsSpan(0, read))
            {
                decoded[count] = (short)(Math.Clamp(sample, -1, 1) * short.MaxValue);
                count++;
                sum += sample * sample;
            }
        }
        Array.Resize(ref decoded, count);
        return new(decoded, MathF.Sqrt(sum / Math.Max(count, 1)));
    }
}
