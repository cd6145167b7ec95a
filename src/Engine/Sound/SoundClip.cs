using NVorbis;

namespace Engine;

/// <summary>
/// A sound of the content. A folder is a sound too: each time another of its files is heard, so that ten hits in a row are ten different ones.
/// Files up1, up2 ... are steps of a scale: what follows soon takes the next one up.
/// </summary>
public sealed class SoundClip : IResource<SoundClip>
{
    /// <summary>Seconds within which a scale goes on; afterwards it begins anew.</summary>
    const double Soon = 1;

    static string IResource<SoundClip>.Folder => "Sound";

    static SoundClip? IResource<SoundClip>.Load(string path)
    {
        var files = Resources.Files;
        string[] names = files.Find(path) != null ? [path] : [.. files.List(path).Select(name => $"{path}/{name}")];
        return names.Length > 0 ? new(path, [.. names.Select(name => new Recording(name, files.ReadBytes(name)!))]) : null;
    }

    static readonly Random random = new(1);

    readonly Recording[] recordings;
    readonly bool climbs;
    int last = -1;
    double lastTime = double.NegativeInfinity;

    SoundClip(string name, Recording[] recordings)
    {
        (Name, this.recordings) = (name, recordings);
        climbs = recordings[0].Name.EndsWith("/up1", StringComparison.Ordinal);
        Length = recordings.Max(recording => recording.Length);
    }

    public string Name { get; }

    /// <summary>Seconds; of several the longest.</summary>
    public float Length { get; }

    /// <summary>What is heard now: never the same twice running.</summary>
    internal Recording Next()
    {
        var count = recordings.Length;
        if (count == 1) return recordings[0];
        if (!climbs) last = (last + 1 + random.Next(last < 0 ? count : count - 1)) % count;
        else last = Time.RealSeconds - lastTime < Soon ? Math.Min(last + 1, count - 1) : 0;
        lastTime = Time.RealSeconds;
        return recordings[last];
    }

    public override string ToString() => Name;
}

/// <summary>One file of sound. Short ones are decoded once, long ones while they play.</summary>
sealed class Recording
{
    /// <summary>Sounds up to this length, in seconds, are kept decoded.</summary>
    const float Short = 12;

    readonly byte[] file;
    readonly Lazy<float[]> samples;
    float loudness;

    public Recording(string name, byte[] file)
    {
        (Name, this.file) = (name, file);
        using var reader = Open();
        if (reader.Channels is not (1 or 2) || reader.SampleRate is < 8000 or > 96000 || reader.TotalTime.TotalMinutes is not (>= 0 and <= 20))
            throw new InvalidDataException("A sound has one or two channels and lasts 20 minutes at most.");
        (Channels, Rate, Length) = (reader.Channels, reader.SampleRate, (float)reader.TotalTime.TotalSeconds);
        samples = new(Decode);
    }

    public string Name { get; }
    public float Length { get; }
    public int Channels { get; }
    public int Rate { get; }

    /// <summary>How much it fills the ear, by its mean; what is long enough to be music fills it wholly.</summary>
    public float Loudness => Length > Short ? 1 : loudness;

    public SoundStream Play() => Length <= Short ? new DecodedStream(samples.Value, Channels) : new VorbisStream(this, Open());

    VorbisReader Open() => new(new MemoryStream(file, writable: false));

    float[] Decode()
    {
        var all = new float[(int)(Length * Rate) * Channels];
        using var stream = new VorbisStream(this, Open());
        all = all[..stream.Read(all)];
        foreach (var sample in all) loudness += sample * sample;
        loudness = MathF.Sqrt(loudness / Math.Max(all.Length, 1));
        return all;
    }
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
sealed class VorbisStream(Recording recording, VorbisReader reader) : SoundStream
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
            if (!isBroken) Loop.Log.Error($"The sound {recording.Name} is broken and ends early: {error.Message}");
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
