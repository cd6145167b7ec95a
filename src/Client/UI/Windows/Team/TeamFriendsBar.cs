using Common;
using Engine;

namespace Client;

/// <summary>A list of players to invite. Its tabs show friends (online ones first) and players from recent matches.</summary>
public sealed class TeamFriendsBar : Component
{
    public FriendsPageControl myPageUI;
    public ToggleGroupDispatcher myTabGroup;
    public SceneObject myAllTab, myRecentlyTab;

    protected override void WhenCreated() => myTabGroup.myToggleChangedEvent += Show;

    /// <summary>Called by the window manager when the window opens.</summary>
    public void OnOpen() => Show(myTabGroup.CurrentSelect ?? myAllTab);

    void Show(SceneObject? tab)
    {
        if (tab == myAllTab) myPageUI.ShowFriends(FriendState.Both, FriendsSortType.Status);
        else myPageUI.ShowRecently();
    }
}
