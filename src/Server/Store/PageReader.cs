using System.Buffers.Binary;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Server;

/// <summary>
/// Reads records directly from the pages of a damaged SQLite file and its write-ahead log. SQLite itself finds most pages only through
/// others, so a single damaged one can hide everything from it. https://sqlite.org/fileformat.html describes the format.
/// </summary>
static class PageReader
{
    const int PageSize = 4096, LeafPage = 13, LogHeaderSize = 32, FrameHeaderSize = 24, FrameSize = FrameHeaderSize + PageSize;
    const uint LogFormat = 0x377f0682;

    /// <summary>How much of a record is stored on its own page at most, and at least if the rest continues on other pages.</summary>
    const int MaxLocalSize = PageSize - 35, MinLocalSize = 489;

    /// <summary>Returns the ids and texts of all records that can be found. The texts may be damaged.</summary>
    /// <param name="log">The write-ahead log, or null to read the file as if it had none.</param>
    public static List<(int Id, string Text)> ReadRecords(string file, string? log = null)
    {
        var pages = new Dictionary<uint, byte[]>();
        using (var handle = Open(file))
            for (uint number = 1; (number - 1L) * PageSize < RandomAccess.GetLength(handle); number++)
                pages[number] = Read(handle, (number - 1L) * PageSize, PageSize);
        if (File.Exists(log))
        {
            // Leave out the last changes if they weren't committed.
            var frames = ReadLog(log);
            var count = frames.FindLastIndex(frame => frame.IsCommit) + 1;
            foreach (var frame in frames.Take(count)) pages[frame.PageNumber] = frame.Page;
        }
        var leaves = pages.Values.Where(page => page[0] == LeafPage).Select(page => ReadLeaf(page, pages)).ToList();
        // On an intact page, the ids are in order. Return all others last, because a damaged id may be that of another record.
        return [.. leaves.OrderBy(leaf => !leaf.SequenceEqual(leaf.OrderBy(record => record.Id))).SelectMany(leaf => leaf)];
    }

    /// <summary>Whether a write-ahead log is damaged before its end. SQLite would silently ignore everything after the damage.</summary>
    public static bool IsLogDamaged(string log) =>
        File.Exists(log) && ReadLog(log) is var frames && frames.FindLastIndex(frame => frame.IsCommit) is >= 0 and var last
            && frames[last].Index > last;

    static SafeFileHandle Open(string file) => File.OpenHandle(file, share: FileShare.ReadWrite | FileShare.Delete);

    /// <summary>Reads a part of a file. Bytes that the disk can't read are 0.</summary>
    static byte[] Read(SafeFileHandle handle, long position, int length)
    {
        var bytes = new byte[length];
        try
        {
            RandomAccess.Read(handle, bytes, position);
        }
        catch (IOException) { }
        return bytes;
    }

    /// <summary>Returns all intact frames of a write-ahead log. Each contains a new version of a page.</summary>
    static List<(int Index, uint PageNumber, bool IsCommit, byte[] Page)> ReadLog(string log)
    {
        var frames = new List<(int, uint, bool, byte[])>();
        using var handle = Open(log);
        var header = Read(handle, 0, LogHeaderSize);
        var isHeaderIntact = BinaryPrimitives.ReadUInt32BigEndian(header) == LogFormat;
        // Frames with another salt are older than the last checkpoint. If the header is damaged, so is probably the frame next to it.
        var salt = isHeaderIntact ? header[16..24] : Read(handle, LogHeaderSize + FrameSize + 8, 8);
        var checksum = header[24..32];
        for (var index = 0; LogHeaderSize + (index + 1L) * FrameSize <= RandomAccess.GetLength(handle); index++)
        {
            var frame = Read(handle, LogHeaderSize + (long)index * FrameSize, FrameSize);
            // The checksum continues that of the previous frame.
            var expected = Sum(frame.AsSpan(FrameHeaderSize), Sum(frame.AsSpan(0, 8), checksum));
            checksum = frame[16..24];
            if (!frame.AsSpan(8, 8).SequenceEqual(salt) || !expected.SequenceEqual(checksum)) continue;
            var isCommit = BinaryPrimitives.ReadUInt32BigEndian(frame.AsSpan(4)) != 0;
            frames.Add((index, BinaryPrimitives.ReadUInt32BigEndian(frame), isCommit, frame[FrameHeaderSize..]));
        }
        return frames;
    }

    static byte[] Sum(ReadOnlySpan<byte> bytes, byte[] start)
    {
        var first = BinaryPrimitives.ReadUInt32BigEndian(start);
        var second = BinaryPrimitives.ReadUInt32BigEndian(start.AsSpan(4));
        for (; bytes.Length > 0; bytes = bytes[8..])
        {
            first += BinaryPrimitives.ReadUInt32LittleEndian(bytes) + second;
            second += BinaryPrimitives.ReadUInt32LittleEndian(bytes[4..]) + first;
        }
        var sum = new byte[8];
        BinaryPrimitives.WriteUInt32BigEndian(sum, first);
        BinaryPrimitives.WriteUInt32BigEndian(sum.AsSpan(4), second);
        return sum;
    }

    static List<(int Id, string Text)> ReadLeaf(byte[] page, Dictionary<uint, byte[]> pages)
    {
        var records = new List<(int, string)>();
        int count = BinaryPrimitives.ReadUInt16BigEndian(page.AsSpan(3));
        for (var i = 0; i < Math.Min(count, PageSize / 4); i++)
        {
            try
            {
                records.Add(ReadRecord(page, BinaryPrimitives.ReadUInt16BigEndian(page.AsSpan(8 + 2 * i)), pages));
            }
            catch (Exception error)
                when (error is ArgumentException or IndexOutOfRangeException or KeyNotFoundException or OverflowException)
            {
                // A damaged number leads out of the page or the file.
            }
        }
        return records;
    }

    static (int Id, string Text) ReadRecord(byte[] page, int position, Dictionary<uint, byte[]> pages)
    {
        var size = ReadNumber(page, ref position);
        var id = ReadNumber(page, ref position);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(size, pages.Count * PageSize);
        var record = new byte[size];
        var length = size;
        if (size > MaxLocalSize)
        {
            length = MinLocalSize + (size - MinLocalSize) % (PageSize - 4);
            if (length > MaxLocalSize) length = MinLocalSize;
        }
        page.AsSpan(position, length).CopyTo(record);
        // The rest is on a chain of pages, each of which begins with the number of the next one.
        var next = page.AsSpan(position + length);
        for (var done = length; done < size; done += length)
        {
            next = pages[BinaryPrimitives.ReadUInt32BigEndian(next)];
            length = Math.Min(size - done, PageSize - 4);
            next.Slice(4, length).CopyTo(record.AsSpan(done));
        }
        // The text follows a header, which begins with its own length.
        position = 0;
        return (id, Encoding.UTF8.GetString(record.AsSpan(ReadNumber(record, ref position))));
    }

    /// <summary>Reads a number with seven bits in each byte. The eighth bit says whether another byte follows.</summary>
    static int ReadNumber(byte[] bytes, ref int position)
    {
        var number = 0;
        while (true)
        {
            var next = bytes[position++];
            number = checked(number * 128 + (next & 127));
            if (next < 128) return number;
        }
    }
}
