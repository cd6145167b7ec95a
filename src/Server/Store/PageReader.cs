using System.Buffers.Binary;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Server;

/// <summary>
/// Reads records directly from the pages of a damaged SQLite file. SQLite itself finds most pages only through others, so a single damaged
/// one can hide everything from it. The format is described at https://sqlite.org/fileformat.html.
/// </summary>
static class PageReader
{
    const int PageSize = 4096, RecordPage = 13, LogHeaderSize = 32, FrameHeaderSize = 24;

    /// <summary>How much of a record is stored on its own page. The rest continues on other pages.</summary>
    const int MaxLocalSize = PageSize - 35, MinLocalSize = 489;

    /// <summary>Returns the ids and texts of all records that can be found. The texts may be damaged.</summary>
    /// <param name="log">The file's write-ahead log, or null to read the file as if it had none.</param>
    public static List<(int Id, string Text)> Read(string file, string? log = null)
    {
        var pages = new Dictionary<uint, byte[]>();
        using (var handle = Open(file))
            for (uint number = 1; (number - 1L) * PageSize < RandomAccess.GetLength(handle); number++)
                pages[number] = Read(handle, (number - 1L) * PageSize, PageSize);
        if (File.Exists(log)) AddLog(log, pages);
        var recordPages = pages.Values.Where(page => page[0] == RecordPage).Select(page => ReadPage(page, pages)).ToList();
        // On intact pages, the ids are in order. Return the others last, because a damaged id may be that of another record.
        return [.. recordPages.OrderBy(records => !records.SequenceEqual(records.OrderBy(record => record.Id))).SelectMany(page => page)];
    }

    static SafeFileHandle Open(string file) => File.OpenHandle(file, share: FileShare.ReadWrite | FileShare.Delete);

    /// <summary>Reads a part of a file. What the disk can't read is 0.</summary>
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

    /// <summary>Replaces pages with their latest versions in the write-ahead log.</summary>
    static void AddLog(string log, Dictionary<uint, byte[]> pages)
    {
        using var handle = Open(log);
        // Older frames, which are already in the database file, have another salt.
        var salt = Read(handle, 16, 8);
        var transaction = new Dictionary<uint, byte[]>();
        const int frameSize = FrameHeaderSize + PageSize;
        for (long position = LogHeaderSize; position + frameSize <= RandomAccess.GetLength(handle); position += frameSize)
        {
            var frame = Read(handle, position, frameSize);
            if (!frame.AsSpan(8, 8).SequenceEqual(salt)) continue;
            transaction[BinaryPrimitives.ReadUInt32BigEndian(frame)] = frame[FrameHeaderSize..];
            var isCommitted = BinaryPrimitives.ReadUInt32BigEndian(frame.AsSpan(4)) != 0;
            if (!isCommitted) continue;
            foreach (var (number, page) in transaction) pages[number] = page;
            transaction.Clear();
        }
    }

    static List<(int Id, string Text)> ReadPage(byte[] page, Dictionary<uint, byte[]> pages)
    {
        var records = new List<(int, string)>();
        int count = BinaryPrimitives.ReadUInt16BigEndian(page.AsSpan(3));
        for (var i = 0; i < Math.Min(count, PageSize / 4); i++)
        {
            try
            {
                records.Add(ReadRecord(page, BinaryPrimitives.ReadUInt16BigEndian(page.AsSpan(8 + 2 * i)), pages));
            }
            catch (Exception error) when (error is ArgumentException or IndexOutOfRangeException or KeyNotFoundException or OverflowException)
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
        var link = page.AsSpan(position + length);
        for (var done = length; done < size; done += length)
        {
            var next = pages[BinaryPrimitives.ReadUInt32BigEndian(link)];
            length = Math.Min(size - done, PageSize - 4);
            next.AsSpan(4, length).CopyTo(record.AsSpan(done));
            link = next;
        }
        // The text follows a header, which begins with its own length.
        var start = 0;
        return (id, Encoding.UTF8.GetString(record.AsSpan(ReadNumber(record, ref start))));
    }

    /// <summary>Reads a number that takes a byte for each seven bits.</summary>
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
