using Common;

namespace Client;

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
