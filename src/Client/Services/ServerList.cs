using System.Text.Json;
using System.Text.Json.Serialization;

namespace Client;

/// <param name="ServerListUrl">A web address, or a file in the same folder as this one.</param>
/// <param name="ShowMail">Whether players see a letter with links to the community and a questionnaire.</param>
/// <param name="SellsDiamonds">Whether players see their diamonds and the shop.</param>
/// <param name="GroupNumber">The chat group for players who use Chinese.</param>
/// <param name="SocialPage">The community page for all other players.</param>
public sealed record ChannelConfig(
    string ServerListUrl = "", bool ShowMail = false, bool SellsDiamonds = false, string GroupNumber = "", string SocialPage = "",
    string QuestionnairePage = "");

public sealed record ServerList(List<ServerConfig> list) : IJsonOnDeserialized
{
    public void OnDeserialized()
    {
        if (list is not [_, ..]) throw new JsonException("The server list is empty.");
        if (list.Find(static server => server.port is < 0 or > ushort.MaxValue) is { } invalid)
            throw new JsonException($"{invalid.name}: {invalid.port} is not a valid port.");
    }
}
