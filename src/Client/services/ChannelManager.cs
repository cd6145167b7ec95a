using System.Collections;
using System.Text.Json;
using Common;
using Engine;

namespace Client;

/// <summary>Knows the servers and which one is used.</summary>
public sealed class ChannelManager : Component
{
    ChannelConfig config = new();
    ServerList servers = new([]);
    ServerConfig? current;

    public static ChannelManager Instance { get; private set; } = null!;

    /// <summary>Finds the port of the practice server. Entries of the list without a port mean it.</summary>
    public static Func<int> PracticePort { get; set; } = () => 0;

    /// <summary>The only server that can be chosen, whatever the list says.</summary>
    public static ServerConfig? OnlyServer { get; set; }

    public event Action? OnInitComplete;

    /// <summary>Raised when another server is chosen.</summary>
    public event Action? OnServerChanged;

    public bool IsInit { get; private set; }
    public ChannelConfig Config => config;
    public bool ShowMail => config.ShowMail;
    public ServerList ServerList => servers;

    /// <summary>The chosen server, else one drawn for the player's language. A choice is remembered.</summary>
    public ServerConfig CurrentServer
    {
        get => current ??= servers.list.Find(server => server.id == SettingManager.Instance.Server && server.id >= 0) ?? Remember(Draw());
        set
        {
            current = Remember(value);
            OnServerChanged?.Invoke();
        }
    }

    public string IP => CurrentServer.ip;
    public int Port => CurrentServer.port == 0 ? PracticePort() : CurrentServer.port;
    public string Version => CurrentServer.version is "" ? VersionManager.Instance.Version : CurrentServer.version;

    protected override void WhenCreated()
    {
        Instance = this;
        Run(Load());
    }

    IEnumerator Load()
    {
        yield return StreamingAssets.Read<ChannelConfig>("channel.json", read => config = read);
        var address = config.ServerListUrl;
        // The number keeps caches from answering.
        if (address.Contains("://")) address += $"?vs{RandomUtils.Range(0, 100000)}";
        if (OnlyServer != null) (current, servers) = (OnlyServer, new([OnlyServer]));
        else yield return StreamingAssets.Read<ServerList>(address, read => servers = read.list is [_, ..] ? read : throw new JsonException("There is no server."));
        IsInit = true;
        OnInitComplete?.Invoke();
    }

    static ServerConfig Remember(ServerConfig server)
    {
        SettingManager.Instance.Server = server.id;
        return server;
    }

    /// <summary>A server of the player's zone, by weight. A zone without servers uses those of all.</summary>
    ServerConfig Draw()
    {
        var zone = SettingManager.Instance.Language == "zh_CN" ? "cn" : "en";
        var near = servers.list.FindAll(server => server.zone == zone);
        if (near.Count == 0) near = servers.list;
        if (near.Count == 0) throw new InvalidOperationException("The server list is empty.");
        var drawn = new WeightRandomSelector([.. near.Select(server => server.id)], [.. near.Select(server => server.weight)]).SelectByWeight();
        return near.Find(server => server.id == drawn) ?? near[0];
    }
}
