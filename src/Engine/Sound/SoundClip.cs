using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// A sound file, or a folder of variants. A folder plays a different file each time, so that ten hits in a row don't sound the same. Files
/// named up1, up2 ... are the steps of a scale instead: if the same maker soon repeats the sound, the next higher step is played.
/// </summary>
public sealed class SoundClip : IResource<SoundClip>
{
    /// <summary>After a pause of this length, a scale starts again from its first step.</summary>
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

    /// <summary>The current step of each maker.</summary>
    readonly ConditionalWeakTable<object, Step> stepsByMaker = [];
    int lastIndex = -1;

    SoundClip(string name, Recording[] recordings)
    {
        (Name, this.recordings) = (name, recordings);
        isScale = recordings[0].Name.EndsWith("/up1", StringComparison.Ordinal);
        Length = recordings.Max(recording => recording.Length);
    }

    public string Name { get; }

    /// <summary>In seconds; for a folder, the length of its longest file.</summary>
    public float Length { get; }

    /// <summary>Returns the file to play: the next step of a scale, or a random variant other than the last one.</summary>
    /// <param name="maker">The object that makes the sound; null for the interface. Each maker has its own step on a scale.</param>
    internal Recording ChooseRecording(SceneObject? maker = null)
    {
        var count = recordings.Length;
        if (count == 1) return recordings[0];
        if (isScale) return recordings[stepsByMaker.GetOrCreateValue((object?)maker ?? this).Next(count)];
        lastIndex = (lastIndex + 1 + random.Next(lastIndex < 0 ? count : count - 1)) % count;
        return recordings[lastIndex];
    }

    /// <summary>The position of one maker on a scale.</summary>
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

/// <summary>A decoded sound with interleaved channels.</summary>
sealed record DecodedSound(short[] Samples, float Loudness);

/// <summary>Reads the samples of a sound in order.</summary>
abstract class SoundStream : IDisposable
{
    /// <summary>Whether samples can be read without waiting.</summary>
    public abstract bool IsReady { get; }

    /// <summary>Reads interleaved samples and returns their number. It is lower than requested only at the end.</summary>
    public abstract int Read(Span<float> destination);
    public abstract void Rewind();
    public virtual void Dispose() { }
}
