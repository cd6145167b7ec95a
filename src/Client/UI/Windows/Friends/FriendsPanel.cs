using Common;
using Engine;

namespace Client;

/// <summary>A window with followed players, fans, and a search for other players.</summary>
public sealed class FriendsPanel : PlayerUIBase
{
    public ToggleGroupDispatcher myToggleDispatcher;

    /// <summary>The tabs.</summary>
    public SceneObject myFansObj, myFollowersObj;

    /// <summary>When on, players who don't follow back are hidden.</summary>
    public Toggle myBothFollowToggle;
    public SceneObject myBothFollowObj;
    public Text myFollowCountText, myFansCountText;
    public InputField mySearchField;
    public FriendsPageControl myFriendsPageUI;
    public DropDown myDropDown;

    /// <summary>Shown if the list is empty.</summary>
    public MultiLanguageText myNobodyText;

    FriendState myFriendState;
    FriendsSortType mySortType;
    List<FriendsSortType> mySortNames = [];

    protected override void WhenStarted()
    {
        base.WhenStarted();
        myToggleDispatcher.CurrentSelect = myFollowersObj;
        myToggleDispatcher.myToggleChangedEvent += ChangeTab;
        // A click on the selected tab leaves the search results.
        foreach (var tab in new[] { myFollowersObj, myFansObj }) tab.WhenClicked(() =>
        {
            if (mySearchField.Text != "") ShowList();
        });
        myBothFollowToggle.Changed += both => Show(both ? FriendState.Both : FriendState.Follower);
        mySearchField.EditingFinished += Search;
        myDropDown.Changed += Sort;
    }

    protected override void HandlePlayerUpdate() => ShowCounts();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnFansCountUpdate), RefreshFans);
        this.Listen(player, nameof(player.OnFollowersCountUpdate), ShowCounts);
    }

    protected override void WhenDisabled()
    {
        // The player has seen the new number of fans, so clear the mark for new fans.
        RedPointManager.Instance.OrNull()?.SetTrigger(RedPointTrigger.NewFans, false);
    }

    /// <summary>Called by the window manager when the window opens.</summary>
    public void OnOpen()
    {
        ShowCounts();
        ShowList();
    }

    void ShowCounts()
    {
        if (MeManager.MainPlayer is not { } player) return;
        (myFollowCountText.Content, myFansCountText.Content) = ($"{player.FollowersCount}", $"{player.FansCount}");
    }

    /// <summary>Updates the counts, and the list if it shows the fans.</summary>
    void RefreshFans()
    {
        ShowCounts();
        if (mySearchField.Text != "") return;
        ShowAdvice();
        if (myFriendState == FriendState.Fans && Obj.ActiveInTree) myFriendsPageUI.Refresh();
    }

    /// <summary>Sets the text of an empty list. A player who has fans finds friends more easily there than by a search.</summary>
    void ShowAdvice()
    {
        var hasFans = myFriendState != FriendState.Fans && MeManager.MainPlayer?.FansCount > 0;
        myNobodyText.Show(hasFans ? "friends_empty_fans" : "friends_empty_search");
    }

    void ChangeTab(SceneObject? tab)
    {
        var isFans = tab == myFansObj;
        myBothFollowObj.Active = !isFans;
        if (isFans) Show(FriendState.Fans);
        else Show(myBothFollowToggle.IsOn ? FriendState.Both : FriendState.Follower);
    }

    void Show(FriendState state)
    {
        if (state == myFriendState) return;
        myFriendState = state;
        ShowList();
    }

    void ShowList()
    {
        mySearchField.SetQuietly("");
        ShowAdvice();
        // Only the server can sort fans, because they are loaded page by page.
        mySortNames = myFriendState == FriendState.Fans ? [FriendsSortType.FollowTime] : [FriendsSortType.FollowTime, FriendsSortType.Rank];
        myDropDown.Options = [.. mySortNames.Select(type => LanguageManager.Instance.GetText($"sort_by_{type}"))];
        myDropDown.SetQuietly(Math.Max(0, mySortNames.IndexOf(mySortType)));
        myFriendsPageUI.ShowFriends(myFriendState, mySortType);
    }

    void Sort(int choice)
    {
        if (choice < 0 || mySortNames[choice] == mySortType) return;
        mySortType = mySortNames[choice];
        myFriendsPageUI.ShowFriends(myFriendState, mySortType);
    }

    void Search(string key)
    {
        if (!Obj.ActiveInTree) return;
        if (key.Trim() is not { Length: > 0 } name)
        {
            ShowList();
            return;
        }
        myNobodyText.Show("friends_not_found", RichText.Escape(name));
        myFriendsPageUI.Search(name);
    }
}
