using Common;

namespace Client;

/// <summary>The base of all that fills the friends' list page by page. What the server has told of a player is not asked again.</summary>
/// <param name="myController">Shows the pages. It drops answers that come when something else is shown already.</param>
public abstract class FriendPages(FriendsList myController, int myPageCount) : PageUI
{
    readonly Dictionary<int, PlayerBriefInfo> myCacheInfo = [];

    protected FriendsList List => myController;

    /// <summary>How many players there are on all pages.</summary>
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
        var before = page * myPageCount;
        Show(Math.Clamp(before, 0, Count - 1), Math.Min(myPageCount, Count - before));
    }

    /// <summary>Shows some of the players.</summary>
    protected abstract void Show(int start, int count);

    protected void ClearCache() => myCacheInfo.Clear();

    /// <summary>Shows players of whom only the numbers are known.</summary>
    protected void ShowPlayers(IEnumerable<int> ids)
    {
        List<int> asked = [.. ids], unknown = asked.FindAll(id => !myCacheInfo.ContainsKey(id));
        if (unknown.Count == 0) Deliver();
        else OperPlayerGetInfo.DoOperation(unknown, myController.OnlyIfLatest<List<PlayerBriefInfo>>(found =>
        {
            foreach (var info in found) myCacheInfo[info.Id] = info;
            Deliver();
        }), quiet: true);

        void Deliver() => myController.ShowUnits([.. asked.Where(myCacheInfo.ContainsKey).Select(id => myCacheInfo[id])]);
    }

    /// <summary>Asks the server for some of the player's friends.</summary>
    protected void RequestFriends(int start, int count, FriendState state, Action<List<FriendItem?>> answered)
    {
        var show = myController.OnlyIfLatest(answered);
        OperPlayerGetFriends.DoOperation(MeManager.MainPlayer!.Id, start, count, state, (reply, _) => show(reply!.FriendsList));
    }
}

/// <summary>Those who follow the player. They may be many, so each page is asked for.</summary>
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
/// Those whom the player follows, all or only those who follow him too. They are few and come at once, since they are put in order here.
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

    /// <summary>What they are doing has to be asked for first.</summary>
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

/// <summary>Those with whom the player has lately played.</summary>
public sealed class RecentlyPageUI(FriendsList controller, int pageCount) : FriendPages(controller, pageCount)
{
    static List<int> Players => MeManager.MainPlayer?.RecentlyPlayerList ?? [];

    protected override int Count => Players.Count;
    protected override void Show(int start, int count) => ShowPlayers(Players.GetRange(start, count));
}

/// <summary>Those whom a search has found.</summary>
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
