using System.Runtime.CompilerServices;
using NVorbis;

namespace Engine;

/// <summary>
/// A sound of the content. A folder is a sound too: each time another of its files is heard, so that ten hits in a row are ten different
/// ones. Files up1, up2 ... are steps of a scale: what follows soon takes the next one up, for each of those who make the sound.
/// </summary>
public sealed class SoundClip : IResource<SoundClip>
{
    /// <summary>Seconds within which a scale goes on; afterwards it begins anew.</summary>
    const double ScaleResetSeconds = 1;

    static string IResource<SoundClip>.Folder => "Sound";

    static SoundClip? IResource<SoundClip>.Load(string path)
    {
        var files = Resources.Files;
        string[] names = files.Find(path) != null ? [path] : [.. files.List(path).Select(name => $"{path}/{name}")];
        if (names.Length == 0) return null;
        return new(path, [.. names.Select(name => new Recording(name, () => files.ReadBytes(name)!))]);
    }

    static readonly Random random = new(1);

    readonly Recording[] recordings;
    readonly bool isScale;

    /// <summary>What was heard last, by who has made it.</summary>
    readonly ConditionalWeakTable<object, Step> scales = [];
    int lastIndex = -1;

    SoundClip(string name, Recording[] recordings)
    {
        (Name, this.recordings) = (name, recordings);
        isScale = recordings[0].Name.EndsWith("/up1", StringComparison.Ordinal);
        Length = recordings.Max(recording => recording.Length);
    }

    public string Name { get; }

    /// <summary>Seconds; of several the longest.</summary>
    public float Length { get; }

    /// <summary>What is heard now: never the same twice running.</summary>
    /// <param name="maker">On whose scale it is; none for the interface's.</param>
    internal Recording Next(SceneObject? maker = null)
    {
        var count = recordings.Length;
        if (count == 1) return recordings[0];
        if (isScale) return recordings[scales.GetOrCreateValue((object?)maker ?? this).Next(count)];
        lastIndex = (lastIndex + 1 + random.Next(lastIndex < 0 ? count : count - 1)) % count;
        return recordings[lastIndex];
    }

    /// <summary>Where somebody is on a scale.</summary>
    sealed class Step
    {
        int index;
        double time = double.NegativeInfinity;

        public int Next(int count)
        {
            index = Time.RealSeconds - time < ScaleResetSeconds ? Math.Min(index + 1, count - 1) : 0;
            time = Time.RealSeconds;
            return index;
        }
    }

    public override string ToString() => Name;
}

/// <summary>One file of sound. Short ones are decoded once, when they are first played, long ones while they play.</summary>
sealed class Recording
{
    /// <summary>Sounds up to this length, in seconds, are kept decoded.</summary>
    const float MaxDecodedSeconds = 12;

    /// <summary>How loud most sounds are: what one counts for that is still being decoded.</summary>
    const float DefaultLoudness = 0.1f;

    readonly Func<byte[]> read;
    Task<DecodedSound>? samples;

    /// <param name="read">Reads the file. Between two uses it isn't kept.</param>
    public Recording(string name, Func<byte[]> read)
    {
        Name = name;
        this.read = read;
        var head = VorbisHeader.Read(read());
        Length = (float)((double)head.Frames / head.Rate);
        if (head.Channels is not (1 or 2) || head.Rate is < 8000 or > 96000 || Length is not (>= 0 and <= 20 * 60))
            throw new InvalidDataException("A sound has one or two channels and lasts 20 minutes at most.");
        (Channels, Rate) = (head.Channels, head.Rate);
    }

    public string Name { get; }
    public float Length { get; }
    public int Channels { get; }
    public int Rate { get; }

    /// <summary>How much it fills the ear, by its mean; what is long enough to be music fills it wholly.</summary>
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
        if (Length > MaxDecodedSeconds) return new VorbisStream(this, Beside(Open));
        samples ??= Beside(Decode);
        return new DecodedStream(samples, Channels);
    }

    /// <summary>
    /// No frame waits for a file to be opened or decoded. Where no device plays, sounds keep time with the frames instead.
    /// </summary>
    static Task<T> Beside<T>(Func<T> work) => Mixer.HasDevice ? Task.Run(work) : Task.FromResult(work());

    /// <summary>Opens it as if it were played. A damaged file is told.</summary>
    public void Verify() => Open()?.Dispose();

    /// <returns>None if the file is damaged.</returns>
    VorbisReader? Open()
    {
        try
        {
            return new(new MemoryStream(read(), writable: false));
        }
        catch (Exception error)
        {
            Loop.Log.Error($"The sound {Name} is broken and stays silent: {error.Message}");
            return null;
        }
    }

    DecodedSound Decode()
    {
        using var stream = new VorbisStream(this, Task.FromResult(Open()));
        var all = new short[(int)(Length * Rate) * Channels];
        var part = new float[4096];
        var count = 0;
        var sum = 0f;
        while (true)
        {
            var read = stream.Read(part.AsSpan(0, Math.Min(part.Length, all.Length - count)));
            if (read == 0) break;
            foreach (var sample in part.AsSpan(0, read))
            {
                all[count] = (short)(Math.Clamp(sample, -1, 1) * short.MaxValue);
                count++;
                sum += sample * sample;
            }
        }
        Array.Resize(ref all, count);
        return new(all, MathF.Sqrt(sum / Math.Max(count, 1)));
    }
}

/// <summary>A sound as it is kept, its channels in turn.</summary>
sealed record DecodedSound(short[] All, float Loudness);

/// <summary>The samples of a sound, one after the other.</summary>
abstract class SoundStream : IDisposable
{
    /// <summary>Whether it can be read without waiting.</summary>
    public abstract bool IsReady { get; }

    /// <summary>Reads samples, the channels in turn; less than asked for only at the end.</summary>
    public abstract int Read(Span<float> into);
    public abstract void Rewind();
    public virtual void Dispose() { }
}

sealed class DecodedStream(Task<DecodedSound> samples, int channels) : SoundStream
{
    int at;

    public override bool IsReady => samples.IsCompleted;

    public override int Read(Span<float> into)
    {
        var all = samples.Result.All;
        var count = Math.Min(into.Length, all.Length - at) / channels * channels;
        for (var i = 0; i < count; i++) into[i] = all[at++] / (float)short.MaxValue;
        return count;
    }

    public override void Rewind() => at = 0;
}

/// <summary>Decodes a file while it is played. One that is broken further on is told, and ends there.</summary>
sealed class VorbisStream(Recording recording, Task<VorbisReader?> opening) : SoundStream
{
    float[] buffer = new float[4096];
    bool isBroken;

    public override bool IsReady => opening.IsCompleted;

    public override int Read(Span<float> into)
    {
        if (buffer.Length < into.Length) buffer = new float[into.Length];
        var done = 0;
        try
        {
            while (!isBroken && done < into.Length)
            {
                var read = opening.Result?.ReadSamples(buffer, 0, into.Length - done) ?? 0;
                if (read <= 0) break;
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
        if (!isBroken && opening.Result is { } reader) reader.SamplePosition = 0;
    }

    public override void Dispose()
    {
        if (IsReady) opening.Result?.Dispose();
    }
}
