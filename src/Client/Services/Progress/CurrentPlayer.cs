using Common;

namespace Client;

static class CurrentPlayer
{
    /// <summary>Calls for the present player, and for each who logs in later.</summary>
    public static void Follow(Action<Player> begin)
    {
        var me = MeManager.Instance;
        if (me.Player is { } present) begin(present);
        me.OnPlayerUpdate += () =>
        {
            if (me.Player is { } player) begin(player);
        };
    }

    /// <summary>Calls when the player has left. Whoever only lost his link comes back as the same.</summary>
    public static void WhenLoggedOut(Action forget) => MeManager.Instance.OnPlayerReset += () =>
    {
        if (ConnectManager.Instance.Status == ConnectStatus.NoneLink) forget();
    };
}
