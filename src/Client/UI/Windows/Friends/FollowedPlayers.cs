using Common;

namespace Client;

/// <summary>
/// The players whom the local player follows. They are requested once, and again if the local player's data is replaced or the connection
/// was lost before the answer. Later changes are tracked here.
/// </summary>
public static class FollowedPlayers
{
    static Player? player;
    static HashSet<int>? ids;
    static int requestCookie;

    public static event Action? OnChanged;

    public static void EnsureLoaded()
    {
        var isRequested = ids != null || requestCookie == ConnectManager.Instance.ConnectCookie;
        if (isRequested && player == MeManager.MainPlayer) return;
        requestCookie = ConnectManager.Instance.ConnectCookie;
        var me = MeManager.MainPlayer!;
        (player, ids) = (me, null);
        OperPlayerGetFriends.DoOperation(me.Id, 0, Const.MAX_FOLLOWER, FriendState.Follower, (reply, _) =>
        {
            if (me != player) return;
            ids = [.. reply!.FriendsList.OfType<FriendItem>().Select(friend => friend.PlayerId)];
            OnChanged?.Invoke();
        });
    }

    /// <summary>Whether a player isn't followed yet. False for the local player, and until the server has answered.</summary>
    public static bool CanFollow(int playerId) => ids?.Contains(playerId) == false && playerId != player!.Id;

    public static void SetFollowed(int playerId, bool isFollowed)
    {
        if (isFollowed) ids?.Add(playerId);
        else ids?.Remove(playerId);
        OnChanged?.Invoke();
    }
}
