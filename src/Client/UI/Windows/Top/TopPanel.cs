using Common;
using Engine;

namespace Client;

/// <summary>A leaderboard of all players, or of the player's friends. The player's own position is always shown below the list.</summary>
public sealed class TopPanel : Component
{
    public FreeSizeScrollRect myScrollRect;
    public ToggleGroupDispatcher myToggleDispatcher;
    public SceneObject myAllToggle, myFriendToggle;
    public TopUnit mySelfUnit;

    List<PlayerBriefInfo> myPlayerList = [];

    /// <summary>The number of the last request. Answers to older requests are ignored, since they may belong to the other tab.</summary>
    int lastRequestId;

    protected override void WhenCreated()
    {
        myScrollRect.OnFillData += (row, index) =>
        {
            if (index < myPlayerList.Count) row.Get<TopUnit>()!.Init(index + 1, myPlayerList[index]);
        };
        myToggleDispatcher.myToggleChangedEvent += ChangeTab;
    }

    /// <summary>Called by the window manager when the window opens.</summary>
    public void OnOpen()
    {
        TopManager.Instance.MarkAsDirty();
        myToggleDispatcher.CurrentSelect = myAllToggle;
    }

    public void OnClose() => myToggleDispatcher.CurrentSelect = null;

    void ChangeTab(SceneObject? tab)
    {
        var requestId = ++lastRequestId;
        if (tab == myAllToggle) TopManager.Instance.GetTop(TopType.Rank, Show);
        else if (tab == myFriendToggle) GetFriends(Show);

        void Show(List<PlayerBriefInfo> players)
        {
            if (requestId != lastRequestId || !this.IsAlive()) return;
            myPlayerList = players;
            var index = players.FindIndex(player => player.Id == MeManager.MainPlayer!.Id);
            mySelfUnit.Obj.Active = true;
            if (index < 0) mySelfUnit.Init(-1, GetLocalPlayerInfo());
            else mySelfUnit.Init(index + 1, players[index]);
            myScrollRect.Init(players.Count);
        }
    }

    /// <summary>
    /// Requests the players who follow the local player and are followed in return, and adds the local player. The best players come first.
    /// </summary>
    static void GetFriends(Action<List<PlayerBriefInfo>> show)
    {
        var count = FriendsUtils.GetMaxPlayerCount(FriendState.Both);
        OperPlayerGetFriends.DoOperation(MeManager.MainPlayer!.Id, 0, count, FriendState.Both, (reply, _) =>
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
        var index = friends.FindIndex(friend => friend.Score < me.Score);
        friends.Insert(index < 0 ? friends.Count : index, me);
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
