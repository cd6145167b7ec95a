using Common;
using KeelNetClient;

namespace Client;

/// <summary>Shared code for handlers of the player server's messages.</summary>
static class LobbyHandler
{
    /// <summary>Handles a message. Exceptions are logged.</summary>
    public static void Handle<T>(NetMessage message, Action<T> action) where T : class => SafeInvoke.Run(() => action((T)message.data!));

    /// <summary>Handles a message that is only valid while a player is logged in.</summary>
    public static void HandleForPlayer<T>(string name, NetMessage message, Action<Player, T> action) where T : class =>
        HandleForPlayer(name, player => action(player, (T)message.data!));

    public static void HandleForPlayer(string name, Action<Player> action)
    {
        if (MeManager.MainPlayer is { } player) SafeInvoke.Run(() => action(player));
        else LogUtils.Error($"{name} while MainPlayer is null");
    }
}
