using Common;
using Engine;

namespace Client;

/// <summary>Whom the player follows, who follows him, and whom he looks for.</summary>
public sealed class FriendsPanel : PlayerUIBase
{
    /// <summary>The tabs.</summary>
    public ToggleGroupDispatcher myToggleDispatcher;
    public SceneObject myFansObj, myFollowersObj;

    /// <summary>Leaves only those who follow the player too.</summary>
    public Toggle myBothFollowToggle;
    public SceneObject myBothFollowObj;
    public Text myFollowCountText, myFansCountText;
    public InputField mySearchField;
    public FriendsPageControl myFriendsPageUI;
    public DropDown myDropDown;

    /// <summary>Stands in place of an empty list.</summary>
    public MultiLanguageText myNobodyText;

    FriendState myFriendState;
    FriendsSortType mySortType;
    List<FriendsSortType> mySortNames = [];

    protected override void WhenStarted()
    {
        base.WhenStarted();
        myToggleDispatcher.CurrentSelect = myFollowersObj;
        myToggleDispatcher.myToggleChangedEvent += ChangeTab;
        // The tab that is chosen leads back from what was searched.
        foreach (var tab in new[] { myFollowersObj, myFansObj }) tab.WhenClicked(() =>
        {
            if (mySearchField.Text != "") ShowList();
        });
        myBothFollowToggle.Changed += both => Show(both ? FriendState.Both : FriendState.Follower);
        mySearchField.EditingFinished += Search;
        myDropDown.Changed += Sort;
    }

    protected override void HandlePlayerUpdate() => ShowCounts();

    protected override void Follow(Player player)
    {
        this.Listen(player, nameof(player.OnFansCountUpdate), CountFans);
        this.Listen(player, nameof(player.OnFollowersCountUpdate), ShowCounts);
    }

    protected override void WhenDisabled()
    {
        // The card that hangs beside the list goes with it.
        WindowManager.Instance.OrNull()?.Close(WindowName.FRIEND_INFO_PANEL);
        // Fans who came meanwhile have been counted before the player's eyes.
        RedPointManager.Instance.OrNull()?.SetTrigger(RedPointTrigger.NewFans, false);
    }

    /// <summary>The message of the window manager.</summary>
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

    /// <summary>Who looks at his fans sees the new one, too.</summary>
    void CountFans()
    {
        ShowCounts();
        var looksAtFans = myFriendState == FriendState.Fans && mySearchField.Text == "";
        if (looksAtFans && Obj.ActiveInTree) myFriendsPageUI.Refresh();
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
        myNobodyText.Show("friends_empty_search");
        // Fans come page by page, so only the server can order them.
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
