using Common;

namespace Client;

public enum FriendsSortType { FollowTime, Rank, Status, None }

/// <summary>The order of friends, and how many there are.</summary>
public static class FriendsUtils
{
    /// <param name="statuses">Who is there and who plays; only asked for when that counts.</param>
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
                .. list.OrderByDescending(friend => StatusOf(friend)?.Online)
                    .ThenByDescending(friend => StatusOf(friend)?.InGame)
                    .ThenByDescending(friend => friend.Score)
                    .ThenBy(friend => friend.PlayerId),
            ],
            _ => [.. list],
        };

        PlayerBriefStatus? StatusOf(FriendItem friend) => statuses?.GetValueOrDefault(friend.PlayerId);
    }

    /// <summary>Begins to follow somebody, if the player doesn't follow too many.</summary>
    public static void Follow(int playerId, Action? followed = null)
    {
        if (MeManager.MainPlayer!.FollowersCount >= Const.MAX_FOLLOWER)
        {
            MessageDialog.Popup(LanguageManager.Instance.GetErrText(ErrCode.PLAYER_MAX_FOLLOWER, $"{Const.MAX_FOLLOWER}"));
            return;
        }
        OperPlayerFollowAdd.DoOperation(playerId, (_, _) => followed?.Invoke());
    }

    /// <summary>How many friends of a kind the player has.</summary>
    public static int GetMaxPlayerCount(FriendState state) => MeManager.MainPlayer is not { } player ? 0 : state switch
    {
        FriendState.Follower => player.FollowersCount,
        FriendState.Fans => player.FansCount,
        _ => player.BothFollowCount,
    };
}
