/*
 * Registers Write as the mixer's offline output and appends the samples to the file as 16-bit
 * integers. The header contains the final length, so the constructor only reserves its 44 bytes
 * and Dispose fills them in. Until then the file has no valid header.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Writes the mixer's output to a WAV file while there is no audio device.</summary>
public sealed class WavRecorder : IDisposable
{
    const int HeaderSize = 44, SampleSize = 2;

    readonly FileStream file;

    public WavRecorder(string path)
    {
        // GetFullPath gives a bare file name a directory; without it, CreateDirectory would get an
        // empty path and throw.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        file = File.Create(path);
        file.Write(new byte[HeaderSize]);
        Mixer.OfflineOutput = Write;
    }

    void Write(ReadOnlySpan<float> samples)
    {
        Span<short> pcm = stackalloc short[256];
        for (; samples.Length > 0; samples = samples[Math.Min(pcm.Length, samples.Length)..])
        {
            var count = Math.Min(pcm.Length, samples.Length);
            // The cast drops the fraction: 0.5 gives 16383.5 and is stored as 16383.
            for (var i = 0; i < count; i++) pcm[i] = (short)(samples[i] * short.MaxValue);
            file.Write(MemoryMarshal.AsBytes(pcm[..count]));
        }
    }

    public void Dispose()
    {
        // Detached before the file is closed, so that later mixing doesn't write to it.
        Mixer.OfflineOutput = null;
        Span<byte> header = stackalloc byte[HeaderSize];
        var size = (int)(file.Length - HeaderSize);
        "RIFF    WAVEfmt "u8.CopyTo(header);
        "data"u8.CopyTo(header[36..]);
        // The RIFF size excludes its own tag and size field, 8 bytes: 1000 bytes of samples give
        // 1036.
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], size + HeaderSize - 8);
        BinaryPrimitives.WriteInt32LittleEndian(header[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(header[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(header[22..], 2);
        BinaryPrimitives.WriteInt32LittleEndian(header[24..], Mixer.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(header[28..], Mixer.Rate * 2 * SampleSize);
        BinaryPrimitives.WriteInt16LittleEndian(header[32..], 2 * SampleSize);
        BinaryPrimitives.WriteInt16LittleEndian(header[34..], 8 * SampleSize);
        BinaryPrimitives.WriteInt32LittleEndian(header[40..], size);
        file.Position = 0;
        file.Write(header);
        file.Dispose();
    }
}
