using Common;
using Engine;

namespace Client;

/// <summary>Those whom the player could invite: those whom he follows, whoever is there first, or those whom he has just met.</summary>
public sealed class TeamFriendsBar : Component
{
    public FriendsPageControl myPageUI;
    public ToggleGroupDispatcher myTabGroup;
    public SceneObject myAllTab, myRecentlyTab;

    protected override void WhenCreated() => myTabGroup.myToggleChangedEvent += Show;

    /// <summary>The message of the window manager.</summary>
    public void OnOpen() => Show(myTabGroup.CurrentSelect ?? myAllTab);

    void Show(SceneObject? tab)
    {
        if (tab == myAllTab) myPageUI.ShowFriends(FriendState.Follower, FriendsSortType.Status);
        else myPageUI.ShowRecently();
    }
}
