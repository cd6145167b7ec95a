using System.Net;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <param name="ServerListUrl">A web address, or a file beside this one.</param>
/// <param name="ShowMail">Whether players find a letter that leads to the following.</param>
/// <param name="SellsDiamonds">Whether players see their diamonds and the way to more.</param>
/// <param name="GroupNumber">Where players of the Chinese version talk.</param>
/// <param name="SocialPage">Where all others do.</param>
public sealed record ChannelConfig(
    string ServerListUrl = "", bool ShowMail = false, bool SellsDiamonds = false, string GroupNumber = "", string SocialPage = "",
    string QuestionnairePage = "");

public sealed record ServerList(List<ServerConfig> list) : IJsonOnDeserialized
{
    public void OnDeserialized()
    {
        if (list is not [_, ..]) throw new JsonException("There is no server.");
        if (list.Find(static server => server.port is < 0 or > ushort.MaxValue) is { } wrong)
            throw new JsonException($"{wrong.name}: there is no port {wrong.port}.");
    }
}

/// <summary>A server that players can choose.</summary>
/// <param name="ip">The address of its account service.</param>
/// <param name="port">0 for the practice server that runs inside the game, whichever port it has.</param>
/// <param name="zone">"cn" or "en": whom it is offered to at first.</param>
/// <param name="version">The client version that it expects; "" for any.</param>
/// <param name="weight">How often it is chosen within its zone, against the others.</param>
/// <param name="updateURL">Where newer clients are found.</param>
/// <param name="uploadURL">Where players' pictures are stored.</param>
public sealed record ServerConfig(
    string name = "", string ip = "", int port = 0, string zone = "", string version = "", int id = 0, int weight = 0,
    string updateURL = "", string uploadURL = "", string bucket = "")
{
    /// <summary>Where servers listen unless somebody has said otherwise.</summary>
    const int DefaultPort = 9222;

    /// <summary>Whether somebody has told the player its address: it runs on a friend's machine.</summary>
    [JsonIgnore] public bool IsFriendServer { get; init; }

    /// <summary>A server that isn't in the list, such as a friend's; none when the port isn't one.</summary>
    /// <param name="place">HOST or HOST:PORT. An IPv6 address stands in brackets when a port follows.</param>
    public static ServerConfig? FromAddress(string place)
    {
        if (place == "") return null;
        if (IPEndPoint.TryParse(place, out var end)) return ForFriend(place, $"{end.Address}", end.Port == 0 ? DefaultPort : end.Port);
        var colon = place.LastIndexOf(':');
        if (colon < 0) return ForFriend(place, place, DefaultPort);
        var hasPort = ushort.TryParse(place.AsSpan(colon + 1), out var port);
        return colon > 0 && hasPort ? ForFriend(place, place[..colon], port) : null;
    }

    static ServerConfig ForFriend(string name, string ip, int port) => new(name, ip, port) { IsFriendServer = true };
}
