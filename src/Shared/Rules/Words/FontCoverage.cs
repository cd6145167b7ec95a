using System.Buffers.Binary;
using System.Collections;

namespace Common;

/// <summary>The letters that the game's fonts have. All others are drawn as the same box.</summary>
public sealed class FontCoverage : ConfigManager
{
    const string Folder = "Bundles/Font/";
    const int End = 0x30000;

    /// <summary>Names are written in both.</summary>
    static readonly string[] fonts = ["display", "text"];

    readonly BitArray covered = new(End, true);

    public static FontCoverage Instance { get; } = new();

    /// <summary>The first question has the fonts read.</summary>
    public bool CanDisplay(string text)
    {
        Init();
        return text.EnumerateRunes().All(letter => letter.Value < End && covered[letter.Value]);
    }

    protected override void Load()
    {
        foreach (var font in fonts)
        {
            var own = new BitArray(End);
            foreach (var file in ResouceUtils.LoadLines($"{Folder}{font}.txt"))
                if (Host.Current.Content.Find(Folder + file.Trim()) is { } path) MarkCharacters(ReadCharacterMap(path), own);
            covered.And(own);
        }
    }

    /// <summary>
    /// The table of a font file that leads from letters to their shapes. All the rest, some megabytes, stays on the disk.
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
        throw new InvalidDataException($"{path} is no font.");
    }

    static void MarkCharacters(ReadOnlySpan<byte> map, BitArray found)
    {
        for (var i = 0; i < ReadUInt16(map, 2); i++)
        {
            var part = map[ReadInt32(map, 8 + 8 * i)..];
            if (ReadUInt16(part, 0) == 4) MarkFormat4(part, found);
            else if (ReadUInt16(part, 0) == 12) MarkFormat12(part, found);
        }
    }

    /// <summary>
    /// Four lists side by side: the last letter of each run, its first one, and how to get from a letter to the number of its shape.
    /// </summary>
    static void MarkFormat4(ReadOnlySpan<byte> part, BitArray found)
    {
        var length = ReadUInt16(part, 6);
        for (var run = 0; run < length; run += 2)
        {
            int lastAt = 14 + run, firstAt = lastAt + length + 2, stepAt = firstAt + length, listAt = stepAt + length;
            var (first, last, step, list) = (ReadUInt16(part, firstAt), ReadUInt16(part, lastAt), ReadUInt16(part, stepAt), ReadUInt16(part, listAt));
            for (var letter = first; letter <= last; letter++)
            {
                var shape = list == 0 ? (letter + step) & 0xFFFF : ReadUInt16(part, listAt + list + 2 * (letter - first));
                if (shape != 0) found[letter] = true;
            }
        }
    }

    /// <summary>Runs of letters whose shapes follow each other.</summary>
    static void MarkFormat12(ReadOnlySpan<byte> part, BitArray found)
    {
        for (var run = part.Slice(16, 12 * ReadInt32(part, 12)); run.Length > 0; run = run[12..])
            for (var letter = ReadInt32(run, 0); letter <= ReadInt32(run, 4) && letter < End; letter++)
                found[letter] = true;
    }

    static int ReadUInt16(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt16BigEndian(bytes[at..]);
    static int ReadInt32(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadInt32BigEndian(bytes[at..]);
}
