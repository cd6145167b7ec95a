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

/// <summary>The pages with players from recent matches.</summary>
public sealed class RecentlyPageUI(FriendsList controller, int pageCount) : FriendPages(controller, pageCount)
{
    static List<int> Players => MeManager.MainPlayer?.RecentlyPlayerList ?? [];

    protected override int Count => Players.Count;
    protected override void Show(int start, int count) => ShowPlayers(Players.GetRange(start, count));
}
