using System.Buffers.Binary;
using System.IO.Compression;

namespace Common;

/// <summary>
/// What the file of a player's picture may be: a PNG or JPEG that holds what its head promises. The server looks before it keeps one, and
/// clients before they show one, since a file of a few bytes can be made that takes seconds to read.
/// </summary>
public static class PictureFile
{
    /// <summary>A JPEG may tell its dots in several goes, each finer than the one before. Usual are 1 or 10.</summary>
    const int MaxJpegScans = 16;

    static readonly byte[] png = [0x89, .. "PNG\r\n\x1A\n"u8], jpeg = [0xFF, 0xD8], jpegScan = [0xFF, 0xDA], jpegEnd = [0xFF, 0xD9];

    /// <summary>The longest side of a picture: that of the largest drawing, and that to which photos are shrunk.</summary>
    public static int LongestSide(ImageType type) => type == ImageType.Spray ? 64 : 128;

    public static bool IsValid(ReadOnlySpan<byte> file, int longestSide)
    {
        if (file.StartsWith(png)) return IsValidPng(file, longestSide);
        return file.StartsWith(jpeg) && IsValidJpeg(file, longestSide);
    }

    /// <summary>
    /// A PNG is made of parts: a length, a kind, so many bytes and a sum. The first tells the size, others hold the packed dots.
    /// </summary>
    static bool IsValidPng(ReadOnlySpan<byte> file, int longest)
    {
        const int Frame = 12, Head = 13;
        if (file.Length < png.Length + Frame + Head || !file[(png.Length + 4)..].StartsWith("IHDR"u8)) return false;
        var bytes = GetDecodedSize(file[(png.Length + 8)..], longest);
        if (bytes <= 0) return false;
        using var packed = new MemoryStream();
        var at = png.Length;
        while (at <= file.Length - Frame)
        {
            var length = BinaryPrimitives.ReadInt32BigEndian(file[at..]);
            if (length < 0 || length > file.Length - at - Frame) return false;
            var part = file.Slice(at + 4, 4 + length);
            if (part.StartsWith("IDAT"u8)) packed.Write(part[4..]);
            if (part.StartsWith("IEND"u8)) return DecompressesTo(packed, bytes);
            at += length + Frame;
        }
        return false;
    }

    /// <summary>How many bytes the dots of a PNG take, with one more for each row; 0 for an impossible size or kind.</summary>
    static int GetDecodedSize(ReadOnlySpan<byte> head, int longest)
    {
        var width = BinaryPrimitives.ReadUInt32BigEndian(head);
        var height = BinaryPrimitives.ReadUInt32BigEndian(head[4..]);
        var depth = head[8];
        var isInterlaced = head[12] != 0;
        if (width > longest || height > longest || depth > 16 || isInterlaced) return 0;
        var parts = head[9] switch { 0 or 3 => 1, 2 => 3, 4 => 2, 6 => 4, _ => 0 };
        var row = ((int)width * parts * depth + 7) / 8;
        return (int)height * (1 + row);
    }

    /// <summary>Whether something unpacks to so many bytes. A few can be made to hold millions: that isn't tried out.</summary>
    static bool DecompressesTo(MemoryStream packed, int bytes)
    {
        packed.Position = 0;
        using var unpacked = new ZLibStream(packed, CompressionMode.Decompress);
        var all = new byte[bytes + 1];
        try
        {
            return unpacked.ReadAtLeast(all, all.Length, throwOnEndOfStream: false) == bytes;
        }
        catch (Exception error) when (error is InvalidDataException or IOException)
        {
            return false;
        }
    }

    static bool IsValidJpeg(ReadOnlySpan<byte> file, int longest)
    {
        if (!file.EndsWith(jpegEnd) || file.Count(jpegScan) is 0 or > MaxJpegScans) return false;
        // The sizes stand in one of the first parts. Each part begins with its kind and its length.
        var at = jpeg.Length;
        while (at < file.Length - 9 && file[at] == 0xFF)
        {
            var kind = file[at + 1];
            // Decoders pass over FF between the parts, so that it could hide a size from whoever doesn't.
            if (kind == 0xFF) return false;
            if (kind is >= 0xC0 and <= 0xC2) return IsValidSide(file[(at + 5)..], longest) && IsValidSide(file[(at + 7)..], longest);
            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(at + 2)..]);
        }
        return false;
    }

    static bool IsValidSide(ReadOnlySpan<byte> number, int longest)
    {
        var side = BinaryPrimitives.ReadUInt16BigEndian(number);
        return side > 0 && side <= longest;
    }
}
