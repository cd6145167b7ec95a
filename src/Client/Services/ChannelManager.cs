using System.Collections;
using System.Text.Json;
using Common;
using Engine;

namespace Client;

/// <summary>Knows the servers and which one is used.</summary>
public sealed class ChannelManager : Component
{
    /// <summary>How often the server list is asked for before the player hears of it.</summary>
    const int AttemptsBeforeWarning = 3;

    ChannelConfig config = new();
    ServerList servers = new([]);
    ServerConfig? current;

    public static ChannelManager Instance { get; private set; } = null!;

    /// <summary>Finds the port of the practice server. Entries of the list without a port mean it.</summary>
    public static Func<int> PracticePort { get; set; } = () => 0;

    /// <summary>The only server that can be chosen, whatever the list says.</summary>
    public static ServerConfig? ServerOverride { get; set; }

    public event Action? OnInitComplete;

    /// <summary>Raised with the reason while the server list can't be had. It is asked for again all the same.</summary>
    public event Action<string>? OnServerListFailed;

    /// <summary>Raised when another server is chosen.</summary>
    public event Action? OnServerChanged;

    public bool IsInit { get; private set; }
    public ChannelConfig Config => config;
    public bool ShowMail => config.ShowMail;
    public ServerList ServerList => servers;

    /// <summary>The chosen server, else one drawn for the player's language. A choice is remembered.</summary>
    public ServerConfig CurrentServer
    {
        get => current ??= FindSavedServer() ?? SaveServer(PickRandomServer());
        set
        {
            current = SaveServer(value);
            OnServerChanged?.Invoke();
        }
    }

    public string IP => CurrentServer.ip;
    public int Port => IsPractice ? PracticePort() : CurrentServer.port;

    /// <summary>Whether the chosen server comes with a window of the game on this machine.</summary>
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

    /// <summary>Asks until there is a list, less and less often: somebody may be mending it.</summary>
    IEnumerator LoadFromWeb(string address)
    {
        for (var pause = 10; servers.list.Count == 0; pause = Math.Min(2 * pause, 60))
        {
            // The number keeps caches from answering.
            using var web = new MyWWW($"{address}?vs{RandomUtils.Range(0, 100000)}", AttemptsBeforeWarning);
            var loading = web.WaitForLoaded();
            yield return Wait.Until(() => !loading.IsRunning || servers.list.Count > 0);
            if (servers.list.Count > 0 || ReadServerList(web) is not { } problem) yield break;
            Loop.Log.Warning($"The server list {address} can't be had: {problem}");
            OnServerListFailed?.Invoke(problem);
            var next = Time.RealSeconds + pause;
            yield return Wait.Until(() => Time.RealSeconds > next || servers.list.Count > 0);
        }
    }

    /// <returns>What is wrong with the list; none if it can be used.</returns>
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

    /// <summary>Goes on with the game's own server while the list can't be had.</summary>
    public void UseLocalServer() => UseSingleServer(new(LanguageManager.Instance.GetText("own_server"), "127.0.0.1"));

    void UseSingleServer(ServerConfig only) => (current, servers) = (only, new([only]));

    static bool IsChosen(ServerConfig server) => server.id >= 0 && server.id == SettingManager.Instance.Server;

    /// <summary>What the player has typed or chosen at an earlier start.</summary>
    ServerConfig? FindSavedServer() => ServerConfig.FromAddress(SettingManager.Instance.Address) ?? servers.list.Find(IsChosen);

    ServerConfig SaveServer(ServerConfig server)
    {
        SettingManager.Instance.Server = server.id;
        SettingManager.Instance.Address = servers.list.Contains(server) ? "" : server.name;
        return server;
    }

    /// <summary>A server of the player's zone, by weight. A zone without servers uses those of all.</summary>
    ServerConfig PickRandomServer()
    {
        var zone = SettingManager.Instance.Language == "zh_CN" ? "cn" : "en";
        var near = servers.list.FindAll(server => server.zone == zone);
        if (near.Count == 0) near = servers.list;
        if (near.Count == 0) throw new InvalidOperationException("The server list is empty.");
        var lots = new WeightRandomSelector([.. near.Select(server => server.id)], [.. near.Select(server => server.weight)]);
        var drawn = lots.SelectByWeight();
        return near.Find(server => server.id == drawn) ?? near[0];
    }
}
