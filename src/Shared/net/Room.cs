using System.Net;

namespace KeelNetExt;

/// <summary>Each link costs memory and a file handle, so there is an end to them, and nobody gets them all.</summary>
static class Room
{
    const int MostLinks = 2000, MostOfOneSender = 500;

    public static bool HaveRoomFor(this IReadOnlyCollection<Connection> connections, IPAddress sender) =>
        connections.Count < MostLinks && connections.Count(connection => sender.Equals(connection.Sender)) < MostOfOneSender;
}
