using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// Format and length of an Ogg Vorbis file, read from its first and last page. Opening a reader would take a hundred times as long.
/// </summary>
readonly record struct VorbisHeader(int Channels, int Rate, long Frames)
{
    const int PageHeaderSize = 27, GranulePositionOffset = 6;

    static ReadOnlySpan<byte> PageSignature => "OggS"u8;
    static ReadOnlySpan<byte> HeaderSignature => "\x01vorbis"u8;

    public static VorbisHeader Read(ReadOnlySpan<byte> file)
    {
        var (first, last) = (file.IndexOf(HeaderSignature), file.LastIndexOf(PageSignature));
        var hasHead = file.StartsWith(PageSignature) && first is >= PageHeaderSize and <= 2 * PageHeaderSize && first + 16 <= file.Length;
        if (!hasHead || last + PageHeaderSize > file.Length) throw new InvalidDataException("This is not an Ogg Vorbis file.");
        var rate = BinaryPrimitives.ReadInt32LittleEndian(file[(first + 12)..]);
        var frames = BinaryPrimitives.ReadInt64LittleEndian(file[(last + GranulePositionOffset)..]);
        return new(file[first + 11], rate, frames);
    }
}
