using System.Globalization;
using System.Net;

namespace KeelNetExt;

/// <summary>Each link costs memory and a file handle, so there is an end to them, and nobody gets them all.</summary>
static class Room
{
    const int MostLinks = 2000, MostOfOneSender = 500;

    /// <summary>So many files others need. A runtime that can open none any more takes the whole process with it.</summary>
    const int Others = 200;

    static readonly int most = Math.Clamp(FilesAllowed() - Others, 20, MostLinks);

    public static bool HaveRoomFor(this IReadOnlyCollection<Connection> connections, IPAddress sender) =>
        connections.Count < most && connections.Count(connection => sender.Equals(connection.Sender)) < MostOfOneSender;

    /// <summary>How many files Linux lets a process open, which it raises by itself as far as it may. Other systems allow enough.</summary>
    static int FilesAllowed()
    {
        const string limits = "/proc/self/limits";
        if (!File.Exists(limits)) return int.MaxValue;
        // "Max open files", what holds now, and what it may be raised to.
        var line = File.ReadLines(limits).FirstOrDefault(static line => line.StartsWith("Max open files", StringComparison.Ordinal)) ?? "";
        var most = line.Split(' ', StringSplitOptions.RemoveEmptyEntries).ElementAtOrDefault(4);
        return int.TryParse(most, CultureInfo.InvariantCulture, out var number) ? number : int.MaxValue;
    }
}
