using Common;

namespace Client;

/// <summary>
/// Whom the player follows. The server is asked once for each record of him, and again when the link broke before the answer; all that he
/// does later is known here.
/// </summary>
public static class FollowedPlayers
{
    static Player? player;
    static HashSet<int>? ids;
    static int link;

    public static event Action? OnChanged;

    public static void EnsureLoaded()
    {
        var isAsked = ids != null || link == ConnectManager.Instance.ConnectCookie;
        if (isAsked && player == MeManager.MainPlayer) return;
        link = ConnectManager.Instance.ConnectCookie;
        var me = MeManager.MainPlayer!;
        (player, ids) = (me, null);
        OperPlayerGetFriends.DoOperation(me.Id, 0, Const.MAX_FOLLOWER, FriendState.Follower, (reply, _) =>
        {
            if (me != player) return;
            ids = [.. reply!.FriendsList.OfType<FriendItem>().Select(friend => friend.PlayerId)];
            OnChanged?.Invoke();
        });
    }

    /// <summary>None before the server has answered.</summary>
    public static bool? Includes(int playerId) => ids?.Contains(playerId);

    /// <summary>Whether somebody is surely neither followed nor the player himself.</summary>
    public static bool IsStranger(int playerId) => Includes(playerId) == false && playerId != player!.Id;

    public static void SetFollowed(int playerId, bool isFollowed)
    {
        if (isFollowed) ids?.Add(playerId);
        else ids?.Remove(playerId);
        OnChanged?.Invoke();
    }
}
