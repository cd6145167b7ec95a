using Engine;

namespace Client;

/// <summary>Forwards short messages to the panels that show them.</summary>
public sealed class BroadcastManager : Component
{
    public static BroadcastManager Instance { get; private set; } = null!;

    public event Action<string>? OnGameMsg, OnSystemMsg;

    /// <param name="msg">The message, or "" to clear the current one.</param>
    public void GameMsg(string msg) => OnGameMsg?.Invoke(msg);
    public void SystemMsg(string msg) => OnSystemMsg?.Invoke(msg);

    protected override void WhenCreated() => Instance = this;
}
