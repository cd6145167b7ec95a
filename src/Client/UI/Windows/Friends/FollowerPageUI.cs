using Common;

namespace Client;

/// <summary>
/// The pages with the players whom the local player follows: all of them, or only those who follow back. Their number is limited and the
/// client sorts them, so they are all requested at once.
/// </summary>
public sealed class FollowerPageUI(FriendsList controller, int pageCount) : FriendPages(controller, pageCount)
{
    List<FriendItem> myList = [];

    protected override int Count => myList.Count;

    public void Init(FriendState state, FriendsSortType sortType)
    {
        ClearCache();
        RequestFriends(0, FriendsUtils.GetMaxPlayerCount(state), state, friends =>
        {
            if (sortType == FriendsSortType.Status) SortByStatus(friends);
            else SetFriends(FriendsUtils.Sort(friends, sortType));
        });
    }

    /// <summary>Requests the status of the friends, then sorts them by it.</summary>
    void SortByStatus(List<FriendItem?> friends)
    {
        var show = List.OnlyIfLatest<PlayerInfoGetStatusResponse>(reply =>
            SetFriends(FriendsUtils.Sort(friends, FriendsSortType.Status, reply.StatusDict)));
        var ids = friends.OfType<FriendItem>().Select(static friend => friend.PlayerId);
        OperPlayerGetStatus.DoOperation([.. ids], (reply, _) => show(reply!));
    }

    void SetFriends(List<FriendItem> friends)
    {
        myList = friends;
        ShowPage(0);
    }

    protected override void Show(int start, int count) => ShowPlayers(myList.GetRange(start, count).Select(friend => friend.PlayerId));
}
