using System.Globalization;
using System.Net;

namespace KeelNetExt;

/// <summary>Each link costs memory and a file handle, so there is an end to them, and nobody gets them all.</summary>
static class ConnectionLimit
{
    const int MaxConnections = 2000, MaxConnectionsPerAddress = 500;

    /// <summary>So many files others need. A runtime that can open none any more takes the whole process with it.</summary>
    const int ReservedFiles = 200;

    static readonly int limit = Math.Clamp(GetMaxOpenFiles() - ReservedFiles, 20, MaxConnections);

    public static bool HasRoomFor(this IReadOnlyCollection<Connection> connections, IPAddress sender) =>
        connections.Count < limit && connections.Count(connection => sender.Equals(connection.RemoteAddress)) < MaxConnectionsPerAddress;

    /// <summary>How many files Linux lets a process open, which it raises by itself as far as it may. Other systems allow enough.</summary>
    static int GetMaxOpenFiles()
    {
        const string limits = "/proc/self/limits";
        if (!File.Exists(limits)) return int.MaxValue;
        // "Max open files", what holds now, and what it may be raised to.
        var line = File.ReadLines(limits).FirstOrDefault(static line => line.StartsWith("Max open files", StringComparison.Ordinal)) ?? "";
        var most = line.Split(' ', StringSplitOptions.RemoveEmptyEntries).ElementAtOrDefault(4);
        return int.TryParse(most, CultureInfo.InvariantCulture, out var number) ? number : int.MaxValue;
    }
}
