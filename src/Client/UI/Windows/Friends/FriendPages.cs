using Common;

namespace Client;

/// <summary>Base class for the pages of a player list. Player data is cached, so that it isn't requested again for each page.</summary>
/// <param name="myController">Shows the pages. It ignores answers that arrive after something else was requested or shown.</param>
public abstract class FriendPages(FriendsList myController, int myPageCount) : PageUI
{
    readonly Dictionary<int, PlayerBriefInfo> myCacheInfo = [];

    protected FriendsList List => myController;

    /// <summary>The number of players on all pages.</summary>
    protected abstract int Count { get; }

    public override int GetMaxPage() => (Count + myPageCount - 1) / myPageCount;

    public override void ShowPage(int page)
    {
        myPage = page;
        myController.RefreshText(page, GetMaxPage());
        if (Count == 0)
        {
            myController.ShowUnits(null);
            return;
        }
        if (page >= GetMaxPage()) return;
        var first = page * myPageCount;
        Show(Math.Clamp(first, 0, Count - 1), Math.Min(myPageCount, Count - first));
    }

    /// <summary>Shows a range of the players.</summary>
    protected abstract void Show(int start, int count);

    protected void ClearCache() => myCacheInfo.Clear();

    /// <summary>Shows players by their ids. Data that isn't cached is requested first.</summary>
    protected void ShowPlayers(IEnumerable<int> ids)
    {
        List<int> requestedIds = [.. ids], uncachedIds = requestedIds.FindAll(id => !myCacheInfo.ContainsKey(id));
        if (uncachedIds.Count == 0) ShowCached();
        else OperPlayerGetInfo.DoOperation(uncachedIds, myController.OnlyIfLatest<List<PlayerBriefInfo>>(found =>
        {
            foreach (var info in found) myCacheInfo[info.Id] = info;
            ShowCached();
        }), quiet: true);

        void ShowCached() => myController.ShowUnits([.. requestedIds.Where(myCacheInfo.ContainsKey).Select(id => myCacheInfo[id])]);
    }

    /// <summary>Requests a range of the player's friends.</summary>
    protected void RequestFriends(int start, int count, FriendState state, Action<List<FriendItem?>> answered)
    {
        var show = myController.OnlyIfLatest(answered);
        OperPlayerGetFriends.DoOperation(MeManager.MainPlayer!.Id, start, count, state, (reply, _) => show(reply!.FriendsList));
    }
}

/// <summary>The pages with the player's fans. There may be many fans, so each page is requested separately.</summary>
public sealed class FansPageUI(FriendsList controller, int pageCount) : FriendPages(controller, pageCount)
{
    protected override int Count => FriendsUtils.GetMaxPlayerCount(FriendState.Fans);

    public void Init()
    {
        ClearCache();
        ShowPage(0);
    }

    protected override void Show(int start, int count) =>
        RequestFriends(start, count, FriendState.Fans, fans => ShowPlayers(fans.OfType<FriendItem>().Select(static fan => fan.PlayerId)));
}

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

/// <summary>The pages with players from recent matches.</summary>
public sealed class RecentlyPageUI(FriendsList controller, int pageCount) : FriendPages(controller, pageCount)
{
    static List<int> Players => MeManager.MainPlayer?.RecentlyPlayerList ?? [];

    protected override int Count => Players.Count;
    protected override void Show(int start, int count) => ShowPlayers(Players.GetRange(start, count));
}

/// <summary>The pages with the players found by a search.</summary>
public sealed class StrangerPageUI(FriendsList controller, int pageCount) : FriendPages(controller, pageCount)
{
    List<PlayerBriefInfo> myInfoList = [];

    protected override int Count => myInfoList.Count;

    public void Search(string key)
    {
        var show = List.OnlyIfLatest<PlayerInfoGetResponse>(reply =>
        {
            myInfoList = [.. reply.InfoList.Values];
            ShowPage(0);
        });
        OperPlayerSearch.DoOperation(key, (reply, _) => show(reply!));
    }

    protected override void Show(int start, int count) => List.ShowUnits(myInfoList.GetRange(start, count));
}
