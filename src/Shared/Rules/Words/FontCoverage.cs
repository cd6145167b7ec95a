using System.Buffers.Binary;
using System.Collections;

namespace Common;

/// <summary>The characters that the game's fonts contain. All others are drawn as the same box.</summary>
public sealed class FontCoverage : ConfigManager
{
    const string Folder = "Bundles/Font/";
    const int End = 0x30000;

    /// <summary>Player names are drawn with both fonts, so both must contain all their characters.</summary>
    static readonly string[] fonts = ["display", "text"];

    readonly BitArray coveredCharacters = new(End, true);

    public static FontCoverage Instance { get; } = new();

    /// <summary>Whether the fonts contain all characters of a text. The first call loads the fonts.</summary>
    public bool CanDisplay(string text)
    {
        Init();
        return text.EnumerateRunes().All(rune => rune.Value < End && coveredCharacters[rune.Value]);
    }

    protected override void Load()
    {
        foreach (var font in fonts)
        {
            var inFont = new BitArray(End);
            foreach (var file in ResouceUtils.LoadLines($"{Folder}{font}.txt"))
                if (Host.Current.Content.Find(Folder + file.Trim()) is { } path) MarkCharacters(ReadCharacterMap(path), inFont);
            coveredCharacters.And(inFont);
        }
    }

    /// <summary>
    /// Reads the table of a font file that maps characters to glyphs. The rest of the file isn't read, because it can be several megabytes
    /// long.
    /// </summary>
    static byte[] ReadCharacterMap(string path)
    {
        const int firstTable = 12, tableLength = 16;
        using var file = File.OpenHandle(path);
        var table = new byte[tableLength];
        for (var at = firstTable; RandomAccess.Read(file, table, at) == tableLength; at += tableLength)
        {
            if (!table.AsSpan().StartsWith("cmap"u8)) continue;
            var map = new byte[ReadInt32(table, 12)];
            RandomAccess.Read(file, map, ReadInt32(table, 8));
            return map;
        }
        throw new InvalidDataException($"{path} is not a font file.");
    }

    static void MarkCharacters(ReadOnlySpan<byte> map, BitArray found)
    {
        for (var i = 0; i < ReadUInt16(map, 2); i++)
        {
            var subtable = map[ReadInt32(map, 8 + 8 * i)..];
            if (ReadUInt16(subtable, 0) == 4) MarkFormat4(subtable, found);
            else if (ReadUInt16(subtable, 0) == 12) MarkFormat12(subtable, found);
        }
    }

    /// <summary>
    /// This format has four parallel arrays: the last character of each range, its first character, and two that are needed to calculate
    /// the glyph index of a character.
    /// </summary>
    static void MarkFormat4(ReadOnlySpan<byte> subtable, BitArray found)
    {
        var length = ReadUInt16(subtable, 6);
        for (var i = 0; i < length; i += 2)
        {
            int lastAt = 14 + i, firstAt = lastAt + length + 2, deltaAt = firstAt + length, rangeOffsetAt = deltaAt + length;
            var (first, last, delta, rangeOffset) = (
                ReadUInt16(subtable, firstAt), ReadUInt16(subtable, lastAt),
                ReadUInt16(subtable, deltaAt), ReadUInt16(subtable, rangeOffsetAt));
            for (var character = first; character <= last; character++)
            {
                var glyph = rangeOffset == 0
                    ? (character + delta) & 0xFFFF
                    : ReadUInt16(subtable, rangeOffsetAt + rangeOffset + 2 * (character - first));
                if (glyph != 0) found[character] = true;
            }
        }
    }

    /// <summary>This format has ranges of characters with consecutive glyph indices.</summary>
    static void MarkFormat12(ReadOnlySpan<byte> subtable, BitArray found)
    {
        for (var ranges = subtable.Slice(16, 12 * ReadInt32(subtable, 12)); ranges.Length > 0; ranges = ranges[12..])
            for (var character = ReadInt32(ranges, 0); character <= ReadInt32(ranges, 4) && character < End; character++)
                found[character] = true;
    }

    static int ReadUInt16(ReadOnlySpan<byte> bytes, int offset) => BinaryPrimitives.ReadUInt16BigEndian(bytes[offset..]);
    static int ReadInt32(ReadOnlySpan<byte> bytes, int offset) => BinaryPrimitives.ReadInt32BigEndian(bytes[offset..]);
}
