using Common;
using Engine;

namespace Client;

/// <summary>A list that shows one page of players at a time.</summary>
public sealed class FriendsList : Component
{
    public FriendsUnit myFriendUnitPrefab;
    public SceneObject myGrid;

    /// <summary>Shown if the list is empty.</summary>
    public SceneObject myEmptyIcon;
    public Text? myPageText;

    /// <summary>The number of rows on a page.</summary>
    public int myInitUnit = 7;

    readonly List<FriendsUnit> myUnits = [];
    int lastRequestId;

    /// <summary>Raised when a page is shown, with its index from 0 and the number of pages.</summary>
    public event Action<int, int>? PageShown;

    protected override void WhenCreated()
    {
        myEmptyIcon.Active = false;
        for (var i = 0; i < myInitUnit; i++)
        {
            myUnits.Add(UIUtils.Instantiate(myFriendUnitPrefab.Obj, myGrid).Get<FriendsUnit>()!);
            myUnits[i].Obj.Active = false;
        }
    }

    /// <summary>Wraps a callback so that it only runs if nothing else has been requested or shown since.</summary>
    public Action<T> OnlyIfLatest<T>(Action<T> answered)
    {
        var requestId = ++lastRequestId;
        return answer =>
        {
            if (requestId == lastRequestId && this.IsAlive()) answered(answer);
        };
    }

    /// <param name="infoList">The players to show. If it is null or empty, <see cref="myEmptyIcon"/> is shown.</param>
    public void ShowUnits(List<PlayerBriefInfo>? infoList)
    {
        lastRequestId++;
        var players = infoList ?? [];
        (myEmptyIcon.Active, myGrid.Active) = (players.Count == 0, players.Count > 0);
        myUnits.Fill(players, static (unit, player) => unit.Fill(player));
    }

    public void RefreshText(int page, int maxPage)
    {
        myPageText?.Content = maxPage == 0 ? "0/0" : $"{page + 1}/{maxPage}";
        PageShown?.Invoke(page, maxPage);
    }
}
