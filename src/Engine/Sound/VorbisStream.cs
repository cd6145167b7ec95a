/*
 * Hands out samples from a reader that a separate task opens. IsReady reports when that task is
 * done; before that, Read and Rewind would block on its result.
 */
using NVorbis;

namespace Engine;

/// <summary>Decodes a file while it is played. If the file is corrupt, logs an error and ends the sound there.</summary>
sealed class VorbisStream(Recording recording, Task<VorbisReader?> opening) : SoundStream
{
    float[] buffer = new float[4096];
    bool isBroken;

    public override bool IsReady => opening.IsCompleted;

    public override int Read(Span<float> destination)
    {
        if (buffer.Length < destination.Length) buffer = new float[destination.Length];
        var readCount = 0;
        try
        {
            while (!isBroken && readCount < destination.Length)
            {
                // Result rethrows the exception of a failed opening, so that is also logged below
                // and ends the sound. A null reader counts as the end.
                var read = opening.Result?.ReadSamples(buffer, 0, destination.Length - readCount) ?? 0;
                if (read <= 0) break;
                buffer.AsSpan(0, read).CopyTo(destination[readCount..]);
                readCount += read;
            }
        }
        catch (Exception error)
        {
            if (!isBroken) Loop.Log.Error($"The sound {recording.Name} is damaged and ends early: {error.Message}");
            isBroken = true;
        }
        return readCount;
    }

    public override void Rewind()
    {
        if (!isBroken && opening.Result is { } reader) reader.SamplePosition = 0;
    }

    public override void Dispose()
    {
        // Voice.End can call this while the file is still being opened; without the check, Result
        // would block until that is done.
        if (IsReady) opening.Result?.Dispose();
    }
}
