using Engine;

namespace Client;

/// <param name="channel">The distribution channel that the client belongs to.</param>
public sealed record ClientConfigData(string channel = "");

/// <summary>What this build of the client was made for.</summary>
public sealed class ClientConfigManager : Component
{
    ClientConfigData config = new();

    public static ClientConfigManager Instance { get; private set; } = null!;

    public event Action? OnInitComplete;

    public bool IsInit { get; private set; }
    public ClientConfigData Config => config;
    public string Channel => config.channel;

    protected override void WhenCreated()
    {
        Instance = this;
        config = StreamingAssets.Read<ClientConfigData>("client_config.json");
        IsInit = true;
        OnInitComplete?.Invoke();
    }
}
