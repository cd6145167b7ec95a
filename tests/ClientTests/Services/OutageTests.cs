using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>Whatever breaks: the player reads what has happened, can go on soon, and gets back in without a restart.</summary>
public class OutageTests
{
    /// <summary>Who waits is let go after five seconds. What he waited for before may come on top.</summary>
    const double LongestBlock = 6.5;

    static string Text(string key) => LanguageManager.Instance.GetText(key);

    static void ReadsWhyAndGetsIn(RunningGame game, string reason)
    {
        game.Until(() => RunningGame.Message != null, "The reason");
        Assert.Equal(reason, RunningGame.Message);
        Assert.NotNull(Scenes.Find<LoginPanel>());
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL));
        Assert.InRange(game.LongestBlock, 0, LongestBlock);
        Assert.False(UserOperateBlockManager.Instance.Block);

        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
        Assert.Null(RunningGame.Message);
        Assert.Equal("anna", MeManager.MainPlayer!.UserName);
    }

    [Fact]
    public void Without_any_server_the_player_is_told_and_may_try_again()
    {
        using var game = new RunningGame();
        game.StopServer();
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.PressPlay();
            game.Until(() => RunningGame.Message != null, "The reason");
            Assert.Equal(Text("no_connection"), RunningGame.Message);
            WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        }
        game.StartServer();
        game.LogIn();
        Assert.InRange(game.LongestBlock, 0, LongestBlock);
    }

    [Fact]
    public void Who_cannot_wait_and_presses_Enter_again_and_again_gets_in()
    {
        using var game = new RunningGame();
        game.Network.SetConditions(50);
        game.Until(() => Scenes.Find<LoginPanel>() is { myLoginBtn.Obj.ActiveInTree: true }, "The login window");
        for (var press = 0; press < 30 && MeManager.MainPlayer == null; press++)
        {
            game.Tap(Key.Enter);
        }
        Assert.NotNull(MeManager.MainPlayer);
    }

    public static MatrixTheoryData<ConnectStatus, bool> Moments => new(
        [
            ConnectStatus.LinkAAA, ConnectStatus.Register, ConnectStatus.Login,
            ConnectStatus.LinkPlayer, ConnectStatus.ConnectPlayer, ConnectStatus.Success,
        ],
        [false, true]);

    [Theory, MemberData(nameof(Moments))]
    public void A_server_may_die_at_any_moment(ConnectStatus moment, bool silently)
    {
        using var game = new RunningGame();
        game.Network.SetConditions(50);
        game.PressPlay();
        game.Until(() => ConnectManager.Instance.Status == moment, moment.ToString(), lookEvery: 0.03);
        game.StopServer(silently);
        game.Until(() => RunningGame.Message != null, "The reason");
        game.StartServer();
        ReadsWhyAndGetsIn(game, Text("no_connection"));
    }

    [Fact]
    public void Another_press_while_the_login_window_goes_begins_nothing()
    {
        using var game = new RunningGame();
        game.PressPlay();
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The player", lookEvery: 0.03);
        var me = MeManager.MainPlayer;
        game.PressPlay();
        game.Run(3);
        Assert.Equal((ConnectStatus.Success, me), (ConnectManager.Instance.Status, MeManager.MainPlayer));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_short_cut_of_the_cable_costs_the_player_nothing()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Run(3);
        var me = MeManager.MainPlayer;
        var lobby = LobbyUIRoot.Instance;
        game.Network.IsDown = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The word that the link is lost");
        game.Network.IsDown = false;
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The link");
        game.Run(1);
        Assert.False(WindowManager.Instance.HasWindowPopup());
        Assert.Equal((me, lobby), (MeManager.MainPlayer, LobbyUIRoot.Instance));
        Assert.InRange(game.LongestBlock, 0, LongestBlock);

        // When something has happened meanwhile he gets his record anew. What he hasn't looked at stays marked all the same.
        me!.NotifyNewCollection(9001);
        me.ChangeName("Anna", null, null);
        game.Run(0.1);
        game.Cut(8);
        game.Until(() => MeManager.MainPlayer is { } now && now != me, "The record");
        Assert.Equal([9001], MeManager.MainPlayer!.NewCollections);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_server_that_has_started_anew_asks_for_another_login(bool inMatch)
    {
        using var game = new RunningGame();
        game.LogIn();
        if (inMatch) game.Play(10);
        WindowManager.Instance.Popup("SettingPanel");
        game.StopServer();
        game.StartServer();
        ReadsWhyAndGetsIn(game, ErrUtils.ErrStr(ErrCode.PLAYER_COOKIE_ERROR));
    }

    [Theory]
    [InlineData("wrong"), InlineData("")]
    public void Who_has_lost_his_password_begins_anew_and_the_right_one_still_opens_what_he_had(string lost)
    {
        using var game = new RunningGame();
        game.LogIn();
        var old = MeManager.MainPlayer!.Id;
        var right = PasswordStore.Find("anna")!;
        PasswordStore.Save("anna", lost);
        LogOut();
        Assert.Null(RunningGame.Message);
        game.PressPlay();
        game.Until(() => Scenes.Find<ConfirmDialog>() != null, "The question");
        Assert.Equal(string.Format(Text("msg_locked_out"), "anna"), Scenes.Find<ConfirmDialog>()!.myContent!.Content);
        Scenes.Find<ConfirmDialog>()!.myConfirmBtn!.Click();
        game.Until(() => MeManager.MainPlayer != null, "The new player");
        var anew = MeManager.MainPlayer!.Id;
        Assert.NotEqual(old, anew);

        // He isn't asked again.
        LogOut();
        game.LogIn();
        Assert.Equal(anew, MeManager.MainPlayer!.Id);
        PasswordStore.Save("anna", right);
        LogOut();
        game.LogIn();
        Assert.Equal(old, MeManager.MainPlayer!.Id);

        void LogOut()
        {
            DeviceManager.Instance.Logout();
            game.Run(2);
        }
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Who_is_called_as_a_friend_on_another_machine_gets_toys_of_his_own(bool hasPlayedAtHome)
    {
        using var game = new RunningGame(isPractice: hasPlayedAtHome);
        if (hasPlayedAtHome)
        {
            game.LogIn();
            DeviceManager.Instance.Logout();
            ChannelManager.Instance.CurrentServer = ServerConfig.FromAddress("127.0.0.1:1")!;
        }
        // The other server is the same one here, so the name is taken by another password.
        var friend = game.NewPlayer("anna", PasswordStore.Find("anna") ?? "secret").LogIn();
        PasswordStore.Save("anna", "another one");
        DeviceManager.Instance.Login();
        game.PressPlay();
        game.Until(() => Scenes.Find<ConfirmDialog>() != null, "The question");
        Assert.Equal(string.Format(Text("msg_name_elsewhere"), "anna"), Scenes.Find<ConfirmDialog>()!.myContent!.Content);
        Scenes.Find<ConfirmDialog>()!.myConfirmBtn!.Click();
        game.Until(() => MeManager.MainPlayer != null, "The new player");
        Assert.NotEqual(friend.Id, MeManager.MainPlayer!.Id);
    }

    [Fact]
    public void The_machines_own_account_is_found_by_either_of_its_files_and_is_new_without_them()
    {
        using var game = new RunningGame();
        string? told = null;
        DeviceManager.UserName = null;
        game.LogIn();
        var old = MeManager.MainPlayer!;
        Assert.Equal((old.Id, null), (Lose(DeviceManager.GetIdentityIDOfAndroid()), told));
        Assert.NotEqual(old.Id, Lose(DeviceManager.GetIdentityIDOfAndroid(), old.UserName));
        Assert.Equal(Text("msg_account_lost"), told);

        int Lose(params string[] names)
        {
            foreach (var name in names) PasswordStore.Save(name, "");
            DeviceManager.Instance.Logout();
            game.Run(2);
            told = RunningGame.Message;
            WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
            game.LogIn();
            return MeManager.MainPlayer!.Id;
        }
    }

    /// <summary>Or renames his machine.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_brings_his_folder_to_another_machine_keeps_his_account(bool isMoved)
    {
        using var game = new RunningGame();
        const string old = "A0B1C2D3E4F5061728394A5B6C7D8E9F";
        var name = DeviceManager.MakeAccountName(old, "secret");
        DeviceManager.UserName = null;
        // He has tried the game there before, and now has his folder in place of the one that it made. Else one of his two files is lost.
        Preferences.Current.Set("username", isMoved ? $"{DeviceManager.GetIdentityIDOfAndroid()}-0A1B2C" : name);
        if (isMoved) PasswordStore.Save(old, "secret");
        PasswordStore.Save(name, "secret");
        game.Run(2);
        Assert.Null(RunningGame.Message);
        game.LogIn();
        Assert.Equal(name, MeManager.MainPlayer!.UserName);
    }

    [Fact]
    public void Too_old_a_game_is_told_before_it_tries_the_server()
    {
        using var game = new RunningGame(expected: "9.9");
        game.PressPlay();
        game.Run(1);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.UPDATE_GAME_PANEL));
        Assert.Equal(ErrUtils.ErrStr(203), RunningGame.Message);
        Assert.Equal(ConnectStatus.NoneLink, ConnectManager.Instance.Status);
    }

    [Fact]
    public void Who_logs_in_elsewhere_is_told_here_and_may_come_back()
    {
        using var game = new RunningGame();
        game.LogIn();
        var elsewhere = game.NewPlayer("anna", PasswordStore.Find("anna")!).LogIn();
        game.Until(() => RunningGame.Message != null, "The reason");
        Assert.Equal(Text("msg_kick"), RunningGame.Message);
        MessageDialog.Popup("Something else happens at the same time.");
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
        game.Until(() => elsewhere.IsLost, "The end of the other link");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_logs_in_elsewhere_while_his_line_is_down_is_told_here_and_stays_there()
    {
        using var game = new RunningGame(isFriends: true);
        game.LogIn();
        // The server knows him by the cookie of his other login.
        MeManager.Instance.PlayerCookie++;
        game.Cut(8);
        game.Until(() => RunningGame.Message != null, "The reason");
        Assert.Equal((Text("msg_kick"), ConnectStatus.NoneLink), (RunningGame.Message, ConnectManager.Instance.Status));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(8, true), InlineData(60, false)]
    public void Who_loses_his_links_in_a_match_gets_back_in_time_or_is_led_out(double seconds, bool inTime)
    {
        using var game = new RunningGame();
        game.LogIn();
        OperStartGame.DoOperation(10, 0, 0);
        game.Until(() => MeManager.MainGame is { Started: true } && Scenes.Current == "Match", "The match");
        game.Network.IsDown = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The word that the link is lost");
        // Nothing lies over the words that tell it.
        UserOperateBlockManager.Instance.AddBlock();
        game.Run(0.7);
        Assert.False(Scenes.Find<UserOperateBlocker>()!.mySign.ActiveInTree);
        UserOperateBlockManager.Instance.RemoveBlock();
        game.Run(seconds - 8);
        game.Network.IsDown = false;
        if (inTime)
        {
            var links = ConnectManager.Instance;
            game.Until(() => links is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success }, "Both links");
            game.Run(1);
            Assert.False(WindowManager.Instance.HasWindowPopup());
            Assert.Equal("Match", Scenes.Current);
        }
        else ReadsWhyAndGetsIn(game, Text("no_connection"));
    }

    [Fact]
    public void A_friends_server_is_waited_for_and_lets_everybody_in_again()
    {
        using var game = new RunningGame(isFriends: true);
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        var links = ConnectManager.Instance;

        // A wireless line drops for half a minute.
        game.Cut(30);
        game.Until(() => links.GameStatus == GameConnectStatus.Success && Scenes.Find<ReconnectPanel>() == null, "The match");
        Assert.Equal(match, MeManager.MainGame!.Id);

        // His friend starts it anew.
        game.StopServer();
        game.Run(5);
        game.StartServer();
        game.Until(() => RunningGame.Message != null, "The reason");
        Assert.Equal((Text("msg_game_lost"), ConnectStatus.Success), (RunningGame.Message, links.Status));
        WindowManager.Instance.CloseAll();

        // The laptop is closed for so long that the server has forgotten him.
        var lobby = LobbyUIRoot.Instance;
        game.Run(100, stepsAFrame: 3000);
        game.Run(3);
        Assert.Equal((lobby, ConnectStatus.Success, null), (LobbyUIRoot.Instance, links.Status, RunningGame.Message));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_is_not_known_at_a_friends_server_any_more_reads_so_and_begins_anew()
    {
        using var game = new RunningGame(isFriends: true);
        game.LogIn();
        var data = game.Server.DataFolder;
        game.StopServer();
        // His friend puts back a copy from before he came.
        Directory.Delete(data, recursive: true);
        game.StartServer();
        ReadsWhyAndGetsIn(game, ErrUtils.ErrStr(ErrCode.AAA_PLAYER_NOT_EXIST));
    }

    [Fact]
    public void Where_udp_is_blocked_the_player_sees_that_he_waits_and_plays_over_tcp()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Udp.IsClosed = true;
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Run(0.7);
        var blocker = Scenes.Find<UserOperateBlocker>()!;
        Assert.True(blocker.mySign.ActiveInTree);
        game.Run(4.6);
        Assert.True(blocker.mySign.ActiveInTree);
        game.AwaitMatch();
        Assert.False(blocker.mySign.ActiveInTree);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_is_refused_by_his_match_reads_so_and_can_answer_at_once()
    {
        using var game = new RunningGame();
        game.LogIn();
        ConnectManager.Instance.OnGameLinked += ForgetCookie;
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Until(() => RunningGame.Message != null, "The reason", lookEvery: 0.1);
        ConnectManager.Instance.OnGameLinked -= ForgetCookie;
        Assert.Equal(Text("msg_game_not_exist"), RunningGame.Message);
        Assert.False(UserOperateBlockManager.Instance.Block);

        static void ForgetCookie() => MeManager.Instance.GameCookie = -1;
    }

    [Fact]
    public void Udp_may_end_in_the_middle_of_a_match()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        game.Udp.IsClosed = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The word that the link is lost");
        game.Until(() => ConnectManager.Instance.GameStatus == GameConnectStatus.Success, "The match over TCP");
        game.Run(2);
        Assert.Equal((match, "Match", false), (MeManager.MainGame!.Id, Scenes.Current, WindowManager.Instance.HasWindowPopup()));

        // It may only have been away: the next match goes by UDP again, and so notices when that ends.
        game.Udp.IsClosed = false;
        LobbyManager.Instance.ReturnToLobby();
        game.Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        game.Play(10);
        game.Udp.IsClosed = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The word that the link is lost again");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_loses_only_his_match_reads_so_in_the_lobby_and_is_led_back()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        // Nothing answers there any more.
        MeManager.Instance.GameServerPort = 999;
        game.Match.Seats.People.Single().Link!.Close();
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question");
        Assert.StartsWith(Text("msg_game_lost"), Scenes.Find<ReEnterGamePanel>()!.myText.Content);
        Scenes.Find<ReEnterGamePanel>()!.myReturnBtn.Click();
        game.AwaitMatch();
        Assert.Equal((match, null), (MeManager.MainGame!.Id, RunningGame.Message));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_closed_the_window_in_mid_match_finds_the_mode_chosen_that_he_played()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Play(11);
        DeviceManager.Instance.Logout();
        // Another window knows only what was kept.
        MeManager.Instance.SelectedGameInfo = null;
        game.LogIn();
        Assert.Equal(11, MeManager.Instance.SelectedGameInfo!.ClassId);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Nobody_is_asked_back_into_a_match_that_is_over_but_sees_how_it_has_ended(bool whileHeThinks)
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var match = game.Match;
        MeManager.Instance.GameServerPort = 999;
        match.Seats.People.Single().Link!.Close();
        if (whileHeThinks) game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question");
        game.Run(2);
        match.Complete(winner: 0);
        var exp = MeManager.MainPlayer!.Exp;
        game.SeeResult();
        game.Run(2);
        Assert.Equal((exp + 40, null, null), (MeManager.MainPlayer.Exp, RunningGame.Message, Scenes.Find<ReEnterGamePanel>()));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(7), InlineData(40)]
    public void Who_leaves_a_match_without_a_link_has_left_it(double seconds)
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        game.Network.IsDown = true;
        LobbyManager.Instance.ReturnToLobby();
        game.Run(seconds);
        game.Network.IsDown = false;
        if (seconds > 20) ReadsWhyAndGetsIn(game, Text("no_connection"));
        else game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<LobbyUIRoot>() != null, "The link");
        game.Run(2);
        Assert.Null(Scenes.Find<ReEnterGamePanel>());
        Assert.DoesNotContain(game.Server.Matches.Running, match => match.Seats.People.Any());
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Until(() => MeManager.MainGame is { Started: true }, "The next match");
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Who_is_taken_out_of_a_match_is_asked_whether_he_wants_to_go_back(bool goes)
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Score] = 20 });
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        game.NewPlayer("anna", PasswordStore.Find("anna")!).LogIn();
        game.Until(() => RunningGame.Message != null, "The reason");
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question");
        Assert.Contains("costs a star", Scenes.Find<ReEnterGamePanel>()!.myText.Content);

        // Escape answers nothing. Whatever he wants to play next, he is asked again.
        game.Tap(Key.Escape, 1);
        Assert.Null(Scenes.Find<ReEnterGamePanel>());
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Run(1);
        Assert.Null(RunningGame.Message);
        var question = Scenes.Find<ReEnterGamePanel>()!;
        (goes ? question.myReturnBtn : question.myLeaveBtn).Click();
        if (goes)
        {
            game.AwaitMatch();
            Assert.Equal(match, MeManager.MainGame!.Id);
        }
        else
        {
            game.Run(3);
            Assert.NotNull(Scenes.Find<LobbyUIRoot>());
            Assert.Equal(19, MeManager.MainPlayer!.Score);
        }
        Assert.Empty(game.Errors);
    }
}
