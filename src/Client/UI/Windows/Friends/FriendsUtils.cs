using Common;

namespace Client;

public enum FriendsSortType { FollowTime, Rank, Status, None }

/// <summary>Functions for sorting, counting and following players.</summary>
public static class FriendsUtils
{
    /// <param name="statuses">The status of each player, by id. Only needed for <see cref="FriendsSortType.Status"/>.</param>
    public static List<FriendItem> Sort(
        IEnumerable<FriendItem?> friends, FriendsSortType sortType, Dictionary<int, PlayerBriefStatus?>? statuses = null)
    {
        var list = friends.OfType<FriendItem>();
        return sortType switch
        {
            FriendsSortType.FollowTime => [.. list.OrderByDescending(friend => friend.FollowTime)],
            FriendsSortType.Rank => [.. list.OrderByDescending(friend => friend.Score).ThenBy(friend => friend.PlayerId)],
            FriendsSortType.Status =>
            [
                .. list.OrderByDescending(friend => GetStatus(friend)?.Online)
                    .ThenByDescending(friend => GetStatus(friend)?.InGame)
                    .ThenByDescending(friend => friend.Score)
                    .ThenBy(friend => friend.PlayerId),
            ],
            _ => [.. list],
        };

        PlayerBriefStatus? GetStatus(FriendItem friend) => statuses?.GetValueOrDefault(friend.PlayerId);
    }

    /// <summary>Follows a player, unless the local player already follows the maximum number of players.</summary>
    public static void Follow(int playerId, Action? followed = null)
    {
        if (MeManager.MainPlayer!.FollowersCount >= Const.MAX_FOLLOWER)
        {
            MessageDialog.Popup(LanguageManager.Instance.GetErrText(ErrCode.PLAYER_MAX_FOLLOWER, $"{Const.MAX_FOLLOWER}"));
            return;
        }
        OperPlayerFollowAdd.DoOperation(playerId, (_, _) => followed?.Invoke());
    }

    /// <summary>Returns how many friends of a kind the player has.</summary>
    public static int GetMaxPlayerCount(FriendState state) => MeManager.MainPlayer is not { } player ? 0 : state switch
    {
        FriendState.Follower => player.FollowersCount,
        FriendState.Fans => player.FansCount,
        _ => player.BothFollowCount,
    };
}
