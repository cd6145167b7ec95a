using Common;
using Engine;

namespace Client;

/// <summary>
/// A list of players to invite. Its tabs show friends (online ones first) and players whom the player has met in rooms or by invitation.
/// </summary>
public sealed class TeamFriendsBar : PlayerUIBase
{
    public FriendsPageControl myPageUI;
    public ToggleGroupDispatcher myTabGroup;
    public SceneObject myAllTab, myRecentlyTab;

    /// <summary>Shown if the list is empty.</summary>
    public MultiLanguageText myNobodyText;

    SceneObject CurrentTab => myTabGroup.CurrentSelect ?? myAllTab;

    protected override void WhenCreated() => myTabGroup.myToggleChangedEvent += Show;

    /// <summary>A player who has just followed back can be invited immediately.</summary>
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnBothFollowCountUpdate), () =>
    {
        if (CurrentTab == myAllTab && Obj.ActiveInTree) Show(myAllTab);
    });

    /// <summary>Called by the window manager when the window opens.</summary>
    public void OnOpen() => Show(CurrentTab);

    void Show(SceneObject? tab)
    {
        myNobodyText.Show(tab == myAllTab ? "friends_empty" : "friends_empty_met");
        if (tab == myAllTab) myPageUI.ShowFriends(FriendState.Both, FriendsSortType.Status);
        else myPageUI.ShowRecently();
    }
}
