using System.Buffers.Binary;
using System.Collections;

namespace Common;

/// <summary>The letters that the game's fonts have. All others are drawn as the same box.</summary>
public sealed class DrawnLetters : ConfigManager
{
    const string Folder = "Bundles/Font/";
    const int End = 0x30000;

    /// <summary>Names are written in both.</summary>
    static readonly string[] fonts = ["display", "text"];

    readonly BitArray letters = new(End, true);

    public static DrawnLetters Instance { get; } = new();

    /// <summary>The first question has the fonts read.</summary>
    public bool HasAll(string text)
    {
        Init();
        return text.EnumerateRunes().All(letter => letter.Value < End && letters[letter.Value]);
    }

    protected override void Load()
    {
        foreach (var font in fonts)
        {
            var own = new BitArray(End);
            foreach (var file in ResouceUtils.LoadLines($"{Folder}{font}.txt"))
                if (Host.Current.Content.Find(Folder + file.Trim()) is { } path) Mark(MapOf(path), own);
            letters.And(own);
        }
    }

    /// <summary>
    /// The table of a font file that leads from letters to their shapes. All the rest, some megabytes, stays on the disk.
    /// </summary>
    static byte[] MapOf(string path)
    {
        const int firstTable = 12, tableLength = 16;
        using var file = File.OpenHandle(path);
        var table = new byte[tableLength];
        for (var at = firstTable; RandomAccess.Read(file, table, at) == tableLength; at += tableLength)
        {
            if (!table.AsSpan().StartsWith("cmap"u8)) continue;
            var map = new byte[Long(table, 12)];
            RandomAccess.Read(file, map, Long(table, 8));
            return map;
        }
        throw new InvalidDataException($"{path} is no font.");
    }

    static void Mark(ReadOnlySpan<byte> map, BitArray found)
    {
        for (var i = 0; i < Short(map, 2); i++)
        {
            var part = map[Long(map, 8 + 8 * i)..];
            if (Short(part, 0) == 4) MarkShort(part, found);
            else if (Short(part, 0) == 12) MarkLong(part, found);
        }
    }

    /// <summary>
    /// Four lists side by side: the last letter of each run, its first one, and how to get from a letter to the number of its shape.
    /// </summary>
    static void MarkShort(ReadOnlySpan<byte> part, BitArray found)
    {
        var length = Short(part, 6);
        for (var run = 0; run < length; run += 2)
        {
            int lastAt = 14 + run, firstAt = lastAt + length + 2, stepAt = firstAt + length, listAt = stepAt + length;
            var (first, last, step, list) = (Short(part, firstAt), Short(part, lastAt), Short(part, stepAt), Short(part, listAt));
            for (var letter = first; letter <= last; letter++)
            {
                var shape = list == 0 ? (letter + step) & 0xFFFF : Short(part, listAt + list + 2 * (letter - first));
                if (shape != 0) found[letter] = true;
            }
        }
    }

    /// <summary>Runs of letters whose shapes follow each other.</summary>
    static void MarkLong(ReadOnlySpan<byte> part, BitArray found)
    {
        for (var run = part.Slice(16, 12 * Long(part, 12)); run.Length > 0; run = run[12..])
            for (var letter = Long(run, 0); letter <= Long(run, 4) && letter < End; letter++)
                found[letter] = true;
    }

    static int Short(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadUInt16BigEndian(bytes[at..]);
    static int Long(ReadOnlySpan<byte> bytes, int at) => BinaryPrimitives.ReadInt32BigEndian(bytes[at..]);
}
