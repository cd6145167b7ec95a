/*
 * Serves samples from a decoding task as floats; Read blocks until that task completes, which
 * IsReady tells beforehand.
 */
namespace Engine;

sealed class DecodedStream(Task<DecodedSound> samples, int channels) : SoundStream
{
    int position;

    public override bool IsReady => samples.IsCompleted;

    public override int Read(Span<float> destination)
    {
        var all = samples.Result.Samples;
        // Rounds down to whole frames, so left and right stay paired.
        var count = Math.Min(destination.Length, all.Length - position) / channels * channels;
        for (var i = 0; i < count; i++) destination[i] = all[position++] / (float)short.MaxValue;
        return count;
    }

    public override void Rewind() => position = 0;
}
