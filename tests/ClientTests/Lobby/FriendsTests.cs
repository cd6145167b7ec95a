using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The window for friends and the ranking board.</summary>
public sealed class FriendsTests : IDisposable
{
    readonly RunningGame game = new();

    public FriendsTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Input_is_blocked_while_a_list_is_loading()
    {
        game.Network.SetConditions(100);
        foreach (var window in (string[])[WindowName.FRIEND_PANEL, WindowName.TOP_PANEL])
        {
            WindowManager.Instance.Popup(window);
            game.Run(0.1);
            Assert.True(UserOperateBlockManager.Instance.Block);
            game.Run(1);
            Assert.False(UserOperateBlockManager.Instance.Block);
        }
    }

    [Fact]
    public void Friends_are_listed_in_pages_and_late_answers_are_ignored()
    {
        OperPlayerSearch.DoOperation("e", (found, _) =>
        {
            foreach (var id in found!.InfoList.Keys.Take(8)) OperPlayerFollowAdd.DoOperation(id);
        });
        game.Run(1);
        WindowManager.Instance.Popup(WindowName.FRIEND_PANEL);
        game.Run(0.5);
        var panel = Scenes.Find<FriendsPanel>()!;
        var pages = panel.myFriendsPageUI;
        var list = pages.myFriendsList;
        Assert.Equal(("1/2", 7), Shown());
        pages.myPrevBtn!.Click();
        game.Run(0.2);
        Assert.Equal(("1/2", 7), Shown());
        pages.myNextBtn!.Click();
        pages.myNextBtn!.Click();
        game.Run(0.2);
        Assert.Equal(("2/2", 1), Shown());
        Assert.Equal((true, false), (pages.myPrevBtn.IsUsable, pages.myNextBtn.IsUsable));

        // Robots follow back.
        panel.myToggleDispatcher.CurrentSelect = panel.myFansObj;
        game.Run(0.2);
        Assert.Equal(("1/2", 7), Shown());
        Assert.Equal((1, 8), (panel.myDropDown.Options.Count, MeManager.MainPlayer!.BothFollowCount));
        // Robots are also found by the names that Chinese players see.
        foreach (var name in new[] { "莫莫", "Momo" })
        {
            // The list of followed players is still loading when the player searches for a name, so its answer must be ignored.
            panel.myToggleDispatcher.CurrentSelect = panel.myFollowersObj;
            pages.Search(name);
            game.Run(0.2);
            Assert.Equal(("1/1", 1), Shown());
        }

        // A player found by the search can be followed directly.
        var follow = list.myGrid.Children[0].FindInChildren<FollowBtn>()!.myButton;
        Assert.True(follow.Obj.Active);
        follow.Click();
        game.Run(0.3);
        Assert.Equal((false, 9), (follow.Obj.Active, MeManager.MainPlayer!.FollowersCount));

        // New fans are counted while the window is open, so they are no longer marked as new when it closes.
        RedPointManager.Instance.SetTrigger(RedPointTrigger.NewFans, true);
        WindowManager.Instance.CloseAll();
        game.Run(0.5);
        Assert.False(RedPointManager.Instance.GetTrigger(RedPointTrigger.NewFans));
        Assert.Empty(game.Errors);

        (string?, int) Shown() => (list.myPageText!.Content, list.myGrid.Active ? list.myGrid.Children.Count(row => row.Active) : 0);
    }

    [Fact]
    public void The_open_list_of_fans_follows_who_comes_and_goes()
    {
        WindowManager.Instance.Popup(WindowName.FRIEND_PANEL);
        game.Run(0.5);
        var panel = Scenes.Find<FriendsPanel>()!;
        panel.myToggleDispatcher.CurrentSelect = panel.myFansObj;
        var list = panel.myFriendsPageUI.myFriendsList;
        var ben = game.NewPlayer("ben").LogIn();
        foreach (var (request, isEmpty) in new[] { (ReqType.PLAYER_ADD_FOLLOW, false), (ReqType.PLAYER_REMOVE_FOLLOW, true) })
        {
            ben.Get<BoolResponse>(request, new PlayerFollowRequest { PlayerId = MeManager.MainPlayer!.Id });
            game.Run(0.5);
            Assert.Equal((isEmpty, !isEmpty), (list.myEmptyIcon.Active, list.myGrid.Active));
        }
    }

    [Fact]
    public void The_ranking_board_shows_the_players_own_rank()
    {
        WindowManager.Instance.Popup(WindowName.TOP_PANEL);
        game.Run(0.5);
        var board = Scenes.Find<TopPanel>()!;
        var all = board.myScrollRect.Count;
        var rank = ShownRank();
        Assert.True(all > 10);

        // The player follows nobody yet and is alone in the list of friends. The answer for the first tab arrives too late.
        board.OnClose();
        board.OnOpen();
        board.myToggleDispatcher.CurrentSelect = board.myFriendToggle;
        game.Run(0.5);
        Assert.Equal((1, ""), (board.myScrollRect.Count, ShownRank()));
        WindowManager.Instance.Close(WindowName.TOP_PANEL);
        game.Run(0.5);
        WindowManager.Instance.Popup(WindowName.TOP_PANEL);
        game.Run(0.5);
        Assert.Equal((all, rank), (board.myScrollRect.Count, ShownRank()));
        Assert.Empty(game.Errors);

        string ShownRank() => Scenes.Find<TopPanel>()!.mySelfUnit.Obj.FindInChildren<TopIcon>()!.myIndexText.Content;
    }

    [Theory]
    [InlineData(FriendsSortType.FollowTime, "3 1 2 4")]
    [InlineData(FriendsSortType.Rank, "2 1 4 3")]
    [InlineData(FriendsSortType.Status, "4 3 2 1")]
    [InlineData(FriendsSortType.None, "1 2 3 4")]
    public void Friends_can_be_sorted(FriendsSortType order, string expected)
    {
        FriendItem[] friends =
        [
            new() { PlayerId = 1, FollowTime = 8, Score = 5 }, new() { PlayerId = 2, FollowTime = 7, Score = 9 },
            new() { PlayerId = 3, FollowTime = 9 }, new() { PlayerId = 4, Score = 5 },
        ];
        var sorted = FriendsUtils.Sort(friends, order, new()
        {
            [4] = new() { Online = true, InGame = true }, [3] = new() { Online = true },
        });
        Assert.Equal(expected, string.Join(' ', sorted.Select(friend => friend.PlayerId)));
    }
}
