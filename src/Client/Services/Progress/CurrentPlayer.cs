using Common;

namespace Client;

static class CurrentPlayer
{
    /// <summary>Calls an action for the current player and for each player who logs in later.</summary>
    public static void Follow(Action<Player> begin)
    {
        var me = MeManager.Instance;
        if (me.Player is { } current) begin(current);
        me.OnPlayerUpdate += () =>
        {
            if (me.Player is { } player) begin(player);
        };
    }

    /// <summary>Calls an action when the player has logged out, but not when only the connection is lost.</summary>
    public static void WhenLoggedOut(Action forget) => MeManager.Instance.OnPlayerReset += () =>
    {
        if (ConnectManager.Instance.Status == ConnectStatus.NoneLink) forget();
    };
}
