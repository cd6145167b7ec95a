/*
 * Reads the build's configuration from a JSON file when the component is created, then announces
 * it through a flag and an event.
 */
using Engine;

namespace Client;

/// <param name="channel">The distribution channel of this build.</param>
public sealed record ClientConfigData(string channel = "");

/// <summary>Loads the configuration of this build.</summary>
public sealed class ClientConfigManager : Component
{
    ClientConfigData config = new();

    public static ClientConfigManager Instance { get; private set; } = null!;

    /// <summary>
    /// Raised during creation, so code that subscribes later has to check IsInit instead.
    /// </summary>
    public event Action? OnInitComplete;

    public bool IsInit { get; private set; }
    public ClientConfigData Config => config;
    public string Channel => config.channel;

    protected override void WhenCreated()
    {
        Instance = this;
        config = StreamingAssets.Read<ClientConfigData>("client_config.json");
        // Set after config and before the event, so handlers find both ready.
        IsInit = true;
        OnInitComplete?.Invoke();
    }
}
