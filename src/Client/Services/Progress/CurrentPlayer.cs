using Common;

namespace Client;

static class CurrentPlayer
{
    /// <summary>Calls an action with the current player's record, and again whenever the record is replaced.</summary>
    public static void Subscribe(Action<Player> action)
    {
        var me = MeManager.Instance;
        if (me.Player is { } current) action(current);
        me.OnPlayerUpdate += () =>
        {
            if (me.Player is { } player) action(player);
        };
    }

    /// <summary>Calls an action when the player has logged out, but not when only the connection is lost.</summary>
    public static void WhenLoggedOut(Action action) => MeManager.Instance.OnPlayerReset += () =>
    {
        if (ConnectManager.Instance.Status == ConnectStatus.NoneLink) action();
    };
}
