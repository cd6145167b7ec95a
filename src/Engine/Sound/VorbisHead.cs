using System.Buffers.Binary;

namespace Engine;

/// <summary>
/// What an Ogg Vorbis file says of itself on its first and on its last page. Opening a reader takes a hundred times as long.
/// </summary>
readonly record struct VorbisHead(int Channels, int Rate, long Frames)
{
    const int PageHeader = 27, FramesAt = 6;

    static ReadOnlySpan<byte> Page => "OggS"u8;
    static ReadOnlySpan<byte> First => "\x01vorbis"u8;

    public static VorbisHead Read(ReadOnlySpan<byte> file)
    {
        var (first, last) = (file.IndexOf(First), file.LastIndexOf(Page));
        var hasHead = file.StartsWith(Page) && first is >= PageHeader and <= 2 * PageHeader && first + 16 <= file.Length;
        if (!hasHead || last + PageHeader > file.Length) throw new InvalidDataException("This is no Ogg Vorbis file.");
        var rate = BinaryPrimitives.ReadInt32LittleEndian(file[(first + 12)..]);
        var frames = BinaryPrimitives.ReadInt64LittleEndian(file[(last + FramesAt)..]);
        return new(file[first + 11], rate, frames);
    }
}
