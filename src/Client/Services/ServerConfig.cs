using System.Net;
using System.Text.Json.Serialization;

namespace Client;

/// <summary>A server that players can choose.</summary>
/// <param name="ip">The address of its account service.</param>
/// <param name="port">0 for the practice server on this machine, whose port isn't fixed.</param>
/// <param name="zone">"cn" or "en". New players get a server of their own zone.</param>
/// <param name="version">The client version that it expects; "" for any.</param>
/// <param name="weight">How likely new players are to get this server, relative to the others in its zone.</param>
/// <param name="updateURL">The page that offers newer clients.</param>
/// <param name="uploadURL">The cloud store for players' images; "" if the server stores them itself.</param>
public sealed record ServerConfig(
    string name = "", string ip = "", int port = 0, string zone = "", string version = "", int id = 0, int weight = 0,
    string updateURL = "", string uploadURL = "", string bucket = "")
{
    /// <summary>The port that servers use unless configured otherwise.</summary>
    const int DefaultPort = 9222;

    /// <summary>Whether the player has entered the server's address, because it runs on a friend's machine.</summary>
    [JsonIgnore] public bool IsFriendServer { get; init; }

    /// <summary>
    /// Creates a server that isn't in the list, such as a friend's. Returns null if the address is empty or its port is invalid.
    /// </summary>
    /// <param name="address">HOST or HOST:PORT. An IPv6 address must be in brackets if a port follows.</param>
    public static ServerConfig? FromAddress(string address)
    {
        if (address == "") return null;
        if (IPEndPoint.TryParse(address, out var endPoint))
            return ForFriend(address, $"{endPoint.Address}", endPoint.Port == 0 ? DefaultPort : endPoint.Port);
        var colon = address.LastIndexOf(':');
        if (colon < 0) return ForFriend(address, address, DefaultPort);
        var hasPort = ushort.TryParse(address.AsSpan(colon + 1), out var port);
        return colon > 0 && hasPort ? ForFriend(address, address[..colon], port) : null;
    }

    static ServerConfig ForFriend(string name, string ip, int port) => new(name, ip, port) { IsFriendServer = true };
}
