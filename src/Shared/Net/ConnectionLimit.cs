using System.Globalization;
using System.Net;

namespace KeelNetExt;

/// <summary>Limits the connections in total and per address, because each costs memory and a file handle.</summary>
static class ConnectionLimit
{
    const int MaxConnections = 2000, MaxConnectionsPerAddress = 500;

    /// <summary>
    /// File handles kept free for other purposes. If the .NET runtime can't open any more files, the whole process crashes.
    /// </summary>
    const int ReservedFiles = 200;

    static readonly int limit = Math.Clamp(GetMaxOpenFiles() - ReservedFiles, 20, MaxConnections);

    public static bool HasRoomFor(this IReadOnlyCollection<Connection> connections, IPAddress address) =>
        connections.Count < limit && connections.Count(connection => address.Equals(connection.RemoteAddress)) < MaxConnectionsPerAddress;

    /// <summary>
    /// Returns how many files a process may open on Linux. That is the hard limit, since the .NET runtime raises the soft limit to it at
    /// startup. Other systems allow enough.
    /// </summary>
    static int GetMaxOpenFiles()
    {
        const string limits = "/proc/self/limits";
        if (!File.Exists(limits)) return int.MaxValue;
        // The line holds "Max open files", the soft limit and the hard limit.
        var line = File.ReadLines(limits).FirstOrDefault(static line => line.StartsWith("Max open files", StringComparison.Ordinal)) ?? "";
        var hardLimit = line.Split(' ', StringSplitOptions.RemoveEmptyEntries).ElementAtOrDefault(4);
        return int.TryParse(hardLimit, CultureInfo.InvariantCulture, out var number) ? number : int.MaxValue;
    }
}
