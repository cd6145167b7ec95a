using System.Buffers.Binary;
using System.IO.Compression;

namespace Common;

/// <summary>
/// Checks the image files of players, which must be PNG or JPEG files whose data matches their header. The server checks images before it
/// stores them, and clients before they show them, because a manipulated file of a few bytes can take seconds to decode.
/// </summary>
public static class PictureFile
{
    /// <summary>Maximum number of scans in a JPEG. Each scan refines the image; normal files have 1 or 10.</summary>
    const int MaxJpegScans = 16;

    static readonly byte[] png = [0x89, .. "PNG\r\n\x1A\n"u8], jpeg = [0xFF, 0xD8], jpegScan = [0xFF, 0xDA], jpegEnd = [0xFF, 0xD9];

    /// <summary>Returns the maximum side length of an image in pixels. Drawings aren't larger, and photos are scaled down to it.</summary>
    public static int GetMaxSide(ImageType type) => type == ImageType.Spray ? 64 : 128;

    public static bool IsValid(ReadOnlySpan<byte> file, int maxSide)
    {
        if (file.StartsWith(png)) return IsValidPng(file, maxSide);
        return file.StartsWith(jpeg) && IsValidJpeg(file, maxSide);
    }

    /// <summary>
    /// A PNG consists of chunks, each with a length, a type, data and a checksum. The first chunk has the image's size, the IDAT chunks the
    /// compressed pixels.
    /// </summary>
    static bool IsValidPng(ReadOnlySpan<byte> file, int maxSide)
    {
        const int ChunkOverhead = 12, HeaderLength = 13;
        if (file.Length < png.Length + ChunkOverhead + HeaderLength || !file[(png.Length + 4)..].StartsWith("IHDR"u8)) return false;
        var decodedSize = GetDecodedSize(file[(png.Length + 8)..], maxSide);
        if (decodedSize <= 0) return false;
        using var compressed = new MemoryStream();
        var position = png.Length;
        while (position <= file.Length - ChunkOverhead)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(file[position..]);
            if (length < 0 || length > file.Length - position - ChunkOverhead) return false;
            var chunk = file.Slice(position + 4, 4 + length);
            if (chunk.StartsWith("IDAT"u8)) compressed.Write(chunk[4..]);
            if (chunk.StartsWith("IEND"u8)) return DecompressesTo(compressed, decodedSize);
            position += length + ChunkOverhead;
        }
        return false;
    }

    /// <summary>
    /// Returns the size of a PNG's decompressed pixels in bytes, including the filter byte of each row; 0 for an unsupported size or
    /// format.
    /// </summary>
    static int GetDecodedSize(ReadOnlySpan<byte> header, int maxSide)
    {
        var width = BinaryPrimitives.ReadUInt32BigEndian(header);
        var height = BinaryPrimitives.ReadUInt32BigEndian(header[4..]);
        var depth = header[8];
        var isInterlaced = header[12] != 0;
        if (width > maxSide || height > maxSide || depth > 16 || isInterlaced) return 0;
        var channels = header[9] switch { 0 or 3 => 1, 2 => 3, 4 => 2, 6 => 4, _ => 0 };
        var row = ((int)width * channels * depth + 7) / 8;
        return row == 0 ? 0 : (int)height * (1 + row);
    }

    /// <summary>
    /// Whether data decompresses to exactly this size. Reads only one byte more, because a few bytes can decompress to millions.
    /// </summary>
    static bool DecompressesTo(MemoryStream compressed, int size)
    {
        compressed.Position = 0;
        using var decompressed = new ZLibStream(compressed, CompressionMode.Decompress);
        var buffer = new byte[size + 1];
        try
        {
            return decompressed.ReadAtLeast(buffer, buffer.Length, throwOnEndOfStream: false) == size;
        }
        catch (Exception error) when (error is InvalidDataException or IOException)
        {
            return false;
        }
    }

    static bool IsValidJpeg(ReadOnlySpan<byte> file, int maxSide)
    {
        if (!file.EndsWith(jpegEnd) || file.Count(jpegScan) is 0 or > MaxJpegScans) return false;
        // One of the first segments has the image's size. Each segment begins with its type and length.
        var position = jpeg.Length;
        while (position < file.Length - 9 && file[position] == 0xFF)
        {
            var type = file[position + 1];
            // Decoders skip extra FF bytes between segments, so a file could use them to hide its size from this check.
            if (type == 0xFF) return false;
            if (type is >= 0xC0 and <= 0xC2)
                return IsValidSide(file[(position + 5)..], maxSide) && IsValidSide(file[(position + 7)..], maxSide);
            position += 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(position + 2)..]);
        }
        return false;
    }

    static bool IsValidSide(ReadOnlySpan<byte> bytes, int maxSide)
    {
        var side = BinaryPrimitives.ReadUInt16BigEndian(bytes);
        return side > 0 && side <= maxSide;
    }
}
