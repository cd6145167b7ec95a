using NVorbis;

namespace Engine;

/// <summary>A sound of the content. Short ones are decoded once, long ones while they play.</summary>
public sealed class SoundClip : IResource<SoundClip>
{
    /// <summary>Sounds up to this length, in seconds, are kept decoded.</summary>
    const float Short = 12;

    static string IResource<SoundClip>.Folder => "Sound";

    static SoundClip? IResource<SoundClip>.Load(string path) => Resources.Files.ReadBytes(path) is { } file ? new(path, file) : null;

    readonly byte[] file;
    readonly Lazy<float[]> samples;

    SoundClip(string name, byte[] file)
    {
        (Name, this.file) = (name, file);
        using var reader = Open();
        if (reader.Channels is not (1 or 2) || reader.SampleRate is < 8000 or > 96000 || reader.TotalTime.TotalMinutes is not (>= 0 and <= 20))
            throw new InvalidDataException("A sound has one or two channels and lasts 20 minutes at most.");
        (Channels, Rate, Length) = (reader.Channels, reader.SampleRate, (float)reader.TotalTime.TotalSeconds);
        samples = new(Decode);
    }

    public string Name { get; }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    internal int Channels { get; }
    internal int Rate { get; }

    internal SoundStream Play() => Length <= Short ? new DecodedStream(samples.Value, Channels) : new VorbisStream(this, Open());

    VorbisReader Open() => new(new MemoryStream(file, writable: false));

    float[] Decode()
    {
        var all = new float[(int)(Length * Rate) * Channels];
        using var stream = new VorbisStream(this, Open());
        return all[..stream.Read(all)];
    }

    public override string ToString() => Name;
}

/// <summary>The samples of a sound, one after the other.</summary>
abstract class SoundStream : IDisposable
{
    /// <summary>Reads samples, the channels in turn; less than asked for only at the end.</summary>
    public abstract int Read(Span<float> into);
    public abstract void Rewind();
    public virtual void Dispose() { }
}

sealed class DecodedStream(float[] samples, int channels) : SoundStream
{
    int at;

    public override int Read(Span<float> into)
    {
        var count = Math.Min(into.Length, samples.Length - at) / channels * channels;
        samples.AsSpan(at, count).CopyTo(into);
        at += count;
        return count;
    }

    public override void Rewind() => at = 0;
}

/// <summary>Decodes a file while it is played. One that is broken further on is told, and ends there.</summary>
sealed class VorbisStream(SoundClip clip, VorbisReader reader) : SoundStream
{
    float[] buffer = new float[4096];
    bool isBroken;

    public override int Read(Span<float> into)
    {
        if (buffer.Length < into.Length) buffer = new float[into.Length];
        var done = 0;
        try
        {
            while (!isBroken && done < into.Length && reader.ReadSamples(buffer, 0, into.Length - done) is var read and > 0)
            {
                buffer.AsSpan(0, read).CopyTo(into[done..]);
                done += read;
            }
        }
        catch (Exception error)
        {
            if (!isBroken) Loop.Log.Error($"The sound {clip} is broken and ends early: {error.Message}");
            isBroken = true;
        }
        return done;
    }

    public override void Rewind()
    {
        if (!isBroken) reader.SamplePosition = 0;
    }
    public override void Dispose() => reader.Dispose();
}
