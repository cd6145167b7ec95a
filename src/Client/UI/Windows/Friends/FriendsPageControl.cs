using Common;
using Engine;

namespace Client;

/// <summary>The controller of a player list. It selects which players the list shows, and handles the page buttons.</summary>
public sealed class FriendsPageControl : Component
{
    public FriendsList myFriendsList;

    /// <summary>Null if a single page is enough.</summary>
    public Button? myPrevBtn, myNextBtn;

    /// <summary>The number of players on a page.</summary>
    public int myPageCount = 7;

    PageUI? myPageUI;
    FansPageUI? myFansPageUI;
    FollowerPageUI? myFollowerPageUI;
    StrangerPageUI? myStrangerPageUI;

    protected override void WhenCreated()
    {
        myPrevBtn?.Clicked += () => myPageUI?.PrevPage();
        myNextBtn?.Clicked += () =>
        {
            if (myPageUI?.GetMaxPage() > 0) myPageUI.NextPage();
        };
        myFriendsList.PageShown += (page, pages) =>
        {
            myPrevBtn?.Interactable = page > 0;
            myNextBtn?.Interactable = page < pages - 1;
        };
    }

    public void ShowFriends(FriendState state, FriendsSortType sortType)
    {
        if (state == FriendState.Fans)
        {
            myPageUI = myFansPageUI ??= new(myFriendsList, myPageCount);
            myFansPageUI.Init();
        }
        else
        {
            myPageUI = myFollowerPageUI ??= new(myFriendsList, myPageCount);
            myFollowerPageUI.Init(state, sortType);
        }
    }

    public void ShowRecently()
    {
        myPageUI = new RecentlyPageUI(myFriendsList, myPageCount);
        myPageUI.ShowPage(0);
    }

    /// <summary>Updates the current page, or shows the last one if there are fewer pages now.</summary>
    public void Refresh()
    {
        if (myPageUI is not { } pages) return;
        var last = Math.Max(0, pages.GetMaxPage() - 1);
        pages.ShowPage(Math.Min(pages.GetPage(), last));
    }

    public void Search(string key)
    {
        myPageUI = myStrangerPageUI ??= new(myFriendsList, myPageCount);
        myStrangerPageUI.Search(key);
    }
}
