using System.Collections;
using System.Text.Json;
using Common;
using Engine;

namespace Client;

/// <summary>Loads the server list and remembers the selected server.</summary>
public sealed class ChannelManager : Component
{
    /// <summary>Failed requests for the server list before the player is informed.</summary>
    const int AttemptsBeforeWarning = 3;

    ChannelConfig config = new();
    ServerList servers = new([]);
    ServerConfig? currentServer;

    public static ChannelManager Instance { get; private set; } = null!;

    /// <summary>Returns the port of the practice server, which list entries without a port refer to.</summary>
    public static Func<int> PracticePort { get; set; } = () => 0;

    /// <summary>If set, this is the only available server and the server list is ignored.</summary>
    public static ServerConfig? ServerOverride { get; set; }

    public event Action? OnInitComplete;

    /// <summary>Raised with the reason when the server list can't be loaded. The client keeps trying.</summary>
    public event Action<string>? OnServerListFailed;

    /// <summary>Raised when another server is selected.</summary>
    public event Action? OnServerChanged;

    public bool IsInit { get; private set; }
    public ChannelConfig Config => config;
    public bool ShowMail => config.ShowMail;
    public ServerList ServerList => servers;

    /// <summary>The selected server, or a random one for the player's language if none is selected. The selection is saved.</summary>
    public ServerConfig CurrentServer
    {
        get => currentServer ??= FindSavedServer() ?? SaveServer(PickRandomServer());
        set
        {
            currentServer = SaveServer(value);
            OnServerChanged?.Invoke();
        }
    }

    public string IP => CurrentServer.ip;
    public int Port => IsPractice ? PracticePort() : CurrentServer.port;

    /// <summary>Whether the selected server is the practice server, which the game runs on this machine.</summary>
    public bool IsPractice => CurrentServer.port == 0;

    public string Version => CurrentServer.version is "" ? VersionManager.Instance.Version : CurrentServer.version;

    protected override void WhenCreated()
    {
        Instance = this;
        Run(Load());
    }

    IEnumerator Load()
    {
        config = StreamingAssets.Read<ChannelConfig>("channel.json");
        if (ServerOverride != null) UseSingleServer(ServerOverride);
        else if (config.ServerListUrl.Contains("://")) yield return LoadFromWeb(config.ServerListUrl);
        else servers = StreamingAssets.Read<ServerList>(config.ServerListUrl);
        IsInit = true;
        OnInitComplete?.Invoke();
    }

    /// <summary>
    /// Requests the list until it can be used. The pauses grow from 10 to 60 seconds, since a broken list may take a while to be repaired.
    /// </summary>
    IEnumerator LoadFromWeb(string address)
    {
        for (var pause = 10; servers.list.Count == 0; pause = Math.Min(2 * pause, 60))
        {
            // The random number bypasses caches.
            using var web = new MyWWW($"{address}?vs{RandomUtils.Range(0, 100000)}", AttemptsBeforeWarning);
            var loading = web.WaitForLoaded();
            yield return Wait.Until(() => !loading.IsRunning || servers.list.Count > 0);
            if (servers.list.Count > 0 || ReadServerList(web) is not { } problem) yield break;
            Loop.Log.Warning($"The server list {address} can't be loaded: {problem}");
            OnServerListFailed?.Invoke(problem);
            var retryTime = Time.RealSeconds + pause;
            yield return Wait.Until(() => Time.RealSeconds > retryTime || servers.list.Count > 0);
        }
    }

    /// <returns>The problem, or null if the list can be used.</returns>
    string? ReadServerList(MyWWW web)
    {
        if (web.error != "") return web.error;
        try
        {
            servers = StreamingAssets.Parse<ServerList>(web.text);
            return null;
        }
        catch (JsonException error)
        {
            Loop.Log.Warning($"The server list can't be read: {error.Message}");
            return LanguageManager.Instance.GetText("HTTP_RESPONSE_ERROR");
        }
    }

    /// <summary>Uses the practice server because the server list can't be loaded.</summary>
    public void UseLocalServer() => UseSingleServer(new(LanguageManager.Instance.GetText("own_server"), "127.0.0.1"));

    void UseSingleServer(ServerConfig server) => (currentServer, servers) = (server, new([server]));

    static bool IsSelected(ServerConfig server) => server.id >= 0 && server.id == SettingManager.Instance.Server;

    /// <summary>Returns the server that the player has entered or selected before, or null if there is none.</summary>
    ServerConfig? FindSavedServer() => ServerConfig.FromAddress(SettingManager.Instance.Address) ?? servers.list.Find(IsSelected);

    ServerConfig SaveServer(ServerConfig server)
    {
        SettingManager.Instance.Server = server.id;
        SettingManager.Instance.Address = servers.list.Contains(server) ? "" : server.name;
        return server;
    }

    /// <summary>Picks a random server of the player's zone, by weight. If the zone has none, all servers are candidates.</summary>
    ServerConfig PickRandomServer()
    {
        var zone = SettingManager.Instance.Language == "zh_CN" ? "cn" : "en";
        var candidates = servers.list.FindAll(server => server.zone == zone);
        if (candidates.Count == 0) candidates = servers.list;
        if (candidates.Count == 0) throw new InvalidOperationException("The server list is empty.");
        var selector = new WeightRandomSelector(
            [.. candidates.Select(server => server.id)], [.. candidates.Select(server => server.weight)]);
        var id = selector.SelectByWeight();
        return candidates.Find(server => server.id == id) ?? candidates[0];
    }
}
