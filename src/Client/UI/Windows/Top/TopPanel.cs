using Common;
using Engine;

namespace Client;

/// <summary>The best of all players, or the player among his friends. His own place always stands below the list.</summary>
public sealed class TopPanel : Component
{
    public FreeSizeScrollRect myScrollRect;
    public ToggleGroupDispatcher myToggleDispatcher;
    public SceneObject myAllToggle, myFriendToggle;
    public TopUnit mySelfUnit;

    List<PlayerBriefInfo> myPlayerList = [];

    /// <summary>Counts what was asked for, so that an answer for the other tab doesn't show.</summary>
    int lastRequestId;

    protected override void WhenCreated()
    {
        myScrollRect.OnFillData += (row, index) =>
        {
            if (index < myPlayerList.Count) row.Get<TopUnit>()!.Init(index + 1, myPlayerList[index]);
        };
        myToggleDispatcher.myToggleChangedEvent += ChangeTab;
    }

    /// <summary>The messages of the window manager.</summary>
    public void OnOpen()
    {
        TopManager.Instance.MarkAsDirty();
        myToggleDispatcher.CurrentSelect = myAllToggle;
    }

    public void OnClose() => myToggleDispatcher.CurrentSelect = null;

    void ChangeTab(SceneObject? tab)
    {
        var question = ++lastRequestId;
        if (tab == myAllToggle) TopManager.Instance.GetTop(TopType.Rank, Show);
        else if (tab == myFriendToggle) GetFriends(Show);

        void Show(List<PlayerBriefInfo> players)
        {
            if (question != lastRequestId || !this.IsAlive()) return;
            myPlayerList = players;
            var place = players.FindIndex(player => player.Id == MeManager.MainPlayer!.Id);
            mySelfUnit.Obj.Active = true;
            if (place < 0) mySelfUnit.Init(-1, GetLocalPlayerInfo());
            else mySelfUnit.Init(place + 1, players[place]);
            myScrollRect.Init(players.Count);
        }
    }

    /// <summary>Gives those whom the player follows, the best first, and him among them.</summary>
    static void GetFriends(Action<List<PlayerBriefInfo>> show)
    {
        var count = FriendsUtils.GetMaxPlayerCount(FriendState.Follower);
        OperPlayerGetFriends.DoOperation(MeManager.MainPlayer!.Id, 0, count, FriendState.Follower, (reply, _) =>
        {
            var ids = FriendsUtils.Sort(reply!.FriendsList, FriendsSortType.Rank).Select(static friend => friend.PlayerId);
            OperPlayerGetInfo.DoOperation([.. ids], friends =>
            {
                InsertLocalPlayer(friends);
                show(friends);
            }, quiet: true);
        });
    }

    static void InsertLocalPlayer(List<PlayerBriefInfo> friends)
    {
        var me = GetLocalPlayerInfo();
        var place = friends.FindIndex(friend => friend.Score < me.Score);
        friends.Insert(place < 0 ? friends.Count : place, me);
    }

    static PlayerBriefInfo GetLocalPlayerInfo()
    {
        var player = MeManager.MainPlayer!;
        return new()
        {
            Id = player.Id, Name = player.Name, Icon = player.Icon, Male = player.Gender == GenderType.Male,
            Rank = player.Rank, Score = player.Score, FansCount = player.FansCount, FollowersCount = player.FollowersCount,
        };
    }
}
