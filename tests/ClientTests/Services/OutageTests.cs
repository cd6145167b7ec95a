using Client;
using Common;
using Engine;
using KeelNetClient;

namespace ClientTests.Services;

/// <summary>Failures of server and network: the player reads the reason, can soon act again and logs in without a restart.</summary>
public class OutageTests
{
    /// <summary>The client unblocks the player after five seconds. An earlier wait may add to that.</summary>
    const double MaxBlockSeconds = 6.5;

    static string Text(string key) => LanguageManager.Instance.GetText(key);

    static void AssertReasonAndLogIn(RunningGame game, string reason)
    {
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal(reason, RunningGame.Message);
        Assert.NotNull(Scenes.Find<LoginPanel>());
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL));
        Assert.InRange(game.LongestBlockSeconds, 0, MaxBlockSeconds);
        Assert.False(UserOperateBlockManager.Instance.Block);

        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
        Assert.Null(RunningGame.Message);
        Assert.Equal("anna", MeManager.MainPlayer!.UserName);
    }

    /// <summary>Breaks the connection to the player server. All replies that are on their way are lost.</summary>
    static void BreakConnection()
    {
        var connection = MyKeelNetwork.Instance.PlayerNetwork;
        var handleLoss = connection.CloseListener!;
        connection.Close();
        handleLoss(new NetMessage(NetCore.NetMessageType.DISCONNECTED));
    }

    [Fact]
    public void Without_a_server_the_reason_is_shown_and_login_can_be_tried_again()
    {
        using var game = new RunningGame();
        game.StopServer();
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.PressPlay();
            game.Until(() => RunningGame.Message != null, "The message");
            Assert.Equal(Text("no_connection"), RunningGame.Message);
            WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        }
        game.StartServer();
        game.LogIn();
        Assert.InRange(game.LongestBlockSeconds, 0, MaxBlockSeconds);
    }

    [Fact]
    public void Pressing_Enter_again_and_again_during_login_does_not_prevent_it()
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

    public static MatrixTheoryData<ConnectStatus, bool> Stages => new(
        [
            ConnectStatus.LinkAAA, ConnectStatus.Register, ConnectStatus.Login,
            ConnectStatus.LinkPlayer, ConnectStatus.ConnectPlayer, ConnectStatus.Success,
        ],
        [false, true]);

    [Theory, MemberData(nameof(Stages))]
    public void The_server_may_fail_at_any_stage_of_the_login(ConnectStatus stage, bool silently)
    {
        using var game = new RunningGame();
        game.Network.SetConditions(50);
        game.PressPlay();
        game.Until(() => ConnectManager.Instance.Status == stage, stage.ToString(), checkInterval: 0.03);
        game.StopServer(silently);
        game.Until(() => RunningGame.Message != null, "The message");
        game.StartServer();
        AssertReasonAndLogIn(game, Text("no_connection"));
    }

    [Fact]
    public void Pressing_PLAY_again_while_the_login_window_closes_has_no_effect()
    {
        using var game = new RunningGame();
        game.PressPlay();
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The login", checkInterval: 0.03);
        var me = MeManager.MainPlayer;
        game.PressPlay();
        game.Run(3);
        Assert.Equal((ConnectStatus.Success, me), (ConnectManager.Instance.Status, MeManager.MainPlayer));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_short_network_failure_costs_the_player_nothing()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Run(3);
        var me = MeManager.MainPlayer;
        var lobby = LobbyUIRoot.Instance;
        game.Network.IsDown = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The reconnect window");
        game.Network.IsDown = false;
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The connection");
        game.Run(1);
        Assert.False(WindowManager.Instance.HasWindowPopup());
        Assert.Equal((me, lobby), (MeManager.MainPlayer, LobbyUIRoot.Instance));
        Assert.InRange(game.LongestBlockSeconds, 0, MaxBlockSeconds);

        // If the player's data has changed meanwhile, the server sends it again. Items not yet viewed must still be marked as new.
        me!.NotifyNewCollection(9001);
        me.ChangeName("Anna", null, null);
        game.Run(0.1);
        game.InterruptNetwork(8);
        game.Until(() => MeManager.MainPlayer is { } now && now != me, "The new player data");
        Assert.Equal([9001], MeManager.MainPlayer!.NewCollections);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_restarted_server_requires_a_new_login(bool inMatch)
    {
        using var game = new RunningGame();
        game.LogIn();
        if (inMatch) game.Play(10);
        WindowManager.Instance.Popup("SettingPanel");
        game.StopServer();
        game.StartServer();
        AssertReasonAndLogIn(game, ErrUtils.ErrStr(ErrCode.PLAYER_COOKIE_ERROR));
    }

    [Theory]
    [InlineData("wrong"), InlineData("")]
    public void A_lost_password_leads_to_a_new_account_and_the_right_one_still_opens_the_old_account(string wrongPassword)
    {
        using var game = new RunningGame();
        game.LogIn();
        var oldId = MeManager.MainPlayer!.Id;
        var rightPassword = PasswordStore.Find("anna")!;
        PasswordStore.Save("anna", wrongPassword);
        LogOut();
        Assert.Null(RunningGame.Message);
        game.PressPlay();
        game.Until(() => Scenes.Find<ConfirmDialog>() != null, "The question");
        Assert.Equal(string.Format(Text("msg_locked_out"), "anna"), Scenes.Find<ConfirmDialog>()!.myContent!.Content);
        Scenes.Find<ConfirmDialog>()!.myConfirmBtn!.Click();
        game.Until(() => MeManager.MainPlayer != null, "The new player");
        var newId = MeManager.MainPlayer!.Id;
        Assert.NotEqual(oldId, newId);

        // The player isn't asked again.
        LogOut();
        game.LogIn();
        Assert.Equal(newId, MeManager.MainPlayer!.Id);
        PasswordStore.Save("anna", rightPassword);
        LogOut();
        game.LogIn();
        Assert.Equal(oldId, MeManager.MainPlayer!.Id);

        void LogOut()
        {
            DeviceManager.Instance.Logout();
            game.Run(2);
        }
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_player_whose_name_is_taken_on_another_server_gets_a_new_account_there(bool hasPlayedAtHome)
    {
        using var game = new RunningGame(isPractice: hasPlayedAtHome);
        if (hasPlayedAtHome)
        {
            game.LogIn();
            DeviceManager.Instance.Logout();
            ChannelManager.Instance.CurrentServer = ServerConfig.FromAddress("127.0.0.1:1")!;
        }
        // In this test the other server is the same one, where the name is taken with another password.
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
    public void The_machines_own_account_is_found_by_either_of_its_two_files_and_replaced_without_both()
    {
        using var game = new RunningGame();
        string? message = null;
        DeviceManager.UserName = null;
        game.LogIn();
        var old = MeManager.MainPlayer!;
        Assert.Equal((old.Id, null), (LogInWithout(DeviceManager.GetIdentityIDOfAndroid()), message));
        Assert.NotEqual(old.Id, LogInWithout(DeviceManager.GetIdentityIDOfAndroid(), old.UserName));
        Assert.Equal(Text("msg_account_lost"), message);

        int LogInWithout(params string[] names)
        {
            foreach (var name in names) PasswordStore.Save(name, "");
            DeviceManager.Instance.Logout();
            game.Run(2);
            message = RunningGame.Message;
            WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
            game.LogIn();
            return MeManager.MainPlayer!.Id;
        }
    }

    /// <summary>The account is also kept when the machine is renamed.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_moves_the_game_folder_to_another_machine_keeps_the_account(bool isMoved)
    {
        using var game = new RunningGame();
        const string oldMachineId = "A0B1C2D3E4F5061728394A5B6C7D8E9F";
        var name = DeviceManager.MakeAccountName(oldMachineId, "secret");
        DeviceManager.UserName = null;
        // A moved folder replaces the one that the game had already created on the new machine. Otherwise one of the two password files is
        // lost.
        Preferences.Current.Set("username", isMoved ? $"{DeviceManager.GetIdentityIDOfAndroid()}-0A1B2C" : name);
        if (isMoved) PasswordStore.Save(oldMachineId, "secret");
        PasswordStore.Save(name, "secret");
        game.Run(2);
        Assert.Null(RunningGame.Message);
        game.LogIn();
        Assert.Equal(name, MeManager.MainPlayer!.UserName);
    }

    [Fact]
    public void An_outdated_game_is_reported_before_it_connects()
    {
        using var game = new RunningGame(expectedVersion: "9.9");
        game.PressPlay();
        game.Run(1);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.UPDATE_GAME_PANEL));
        Assert.Equal(ErrUtils.ErrStr(203), RunningGame.Message);
        Assert.Equal(ConnectStatus.NoneLink, ConnectManager.Instance.Status);
    }

    [Fact]
    public void A_login_elsewhere_is_reported_here_and_the_player_can_log_in_again()
    {
        using var game = new RunningGame();
        game.LogIn();
        var elsewhere = game.NewPlayer("anna", PasswordStore.Find("anna")!).LogIn();
        game.Until(() => RunningGame.Message != null, "The message", checkInterval: 0.03);
        // A key that the player presses just then was meant for something else.
        game.Tap(Key.Escape, 0.03);
        Assert.Equal(Text("msg_kick"), RunningGame.Message);
        MessageDialog.Popup("Something else happens at the same time.");
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
        game.Until(() => elsewhere.HasLostConnection, "The end of the other connection");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_login_elsewhere_is_reported_even_if_the_result_of_a_match_closes_the_message()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        game.Server.Win(MeManager.Instance.PlayerId);
        game.Run(1);
        game.NewPlayer("anna", PasswordStore.Find("anna")!).LogIn();
        game.Until(() => Scenes.Find<LoginPanel>() is { myLoginBtn.Obj.ActiveInTree: true }, "The login window");
        Assert.Equal(Text("msg_kick"), RunningGame.Message);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_login_elsewhere_during_a_network_failure_is_reported_here_and_not_undone()
    {
        using var game = new RunningGame(isFriendServer: true);
        game.LogIn();
        // The server now knows the player by the cookie of the other login.
        MeManager.Instance.PlayerCookie++;
        game.InterruptNetwork(8);
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal((Text("msg_kick"), ConnectStatus.NoneLink), (RunningGame.Message, ConnectManager.Instance.Status));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(8, true), InlineData(60, false)]
    public void A_player_disconnected_during_a_match_returns_in_time_or_has_to_log_in_again(double seconds, bool inTime)
    {
        using var game = new RunningGame();
        game.LogIn();
        OperStartGame.DoOperation(10, 0, 0);
        game.Until(() => MeManager.MainGame is { Started: true } && Scenes.Current == "Match", "The match");
        game.Network.IsDown = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The reconnect window");
        // The sign for waiting must not cover the message about the lost connection.
        UserOperateBlockManager.Instance.AddBlock();
        game.Run(0.7);
        Assert.False(Scenes.Find<UserOperateBlocker>()!.mySign.ActiveInTree);
        UserOperateBlockManager.Instance.RemoveBlock();
        game.Run(seconds - 8);
        game.Network.IsDown = false;
        if (inTime)
        {
            var links = ConnectManager.Instance;
            game.Until(() => links is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success }, "Both connections");
            game.Run(1);
            Assert.False(WindowManager.Instance.HasWindowPopup());
            Assert.Equal("Match", Scenes.Current);
        }
        else AssertReasonAndLogIn(game, Text("no_connection"));
    }

    [Fact]
    public void The_client_waits_for_a_friends_server_and_logs_in_again_automatically()
    {
        using var game = new RunningGame(isFriendServer: true);
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        var links = ConnectManager.Instance;

        // A wireless connection fails for half a minute.
        game.InterruptNetwork(30);
        game.Until(() => links.GameStatus == GameConnectStatus.Success && Scenes.Find<ReconnectPanel>() == null, "The match");
        Assert.Equal(match, MeManager.MainGame!.Id);

        // The friend restarts the server.
        game.StopServer();
        game.Run(5);
        game.StartServer();
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal((Text("match_lost"), ConnectStatus.Success), (RunningGame.Message, links.Status));
        WindowManager.Instance.CloseAll();

        // The laptop is closed for so long that the server has forgotten the player.
        var lobby = LobbyUIRoot.Instance;
        game.Run(100, stepsPerFrame: 3000);
        game.Run(3);
        Assert.Equal((lobby, ConnectStatus.Success, null), (LobbyUIRoot.Instance, links.Status, RunningGame.Message));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_match_on_a_friends_server_can_be_continued_after_the_server_has_forgotten_the_player()
    {
        using var game = new RunningGame(isFriendServer: true);
        game.LogIn();
        var ben = game.NewPlayer("ben").LogIn();
        OperStartGame.DoOperation(10, 0, 0);
        MatchClient.Start(ben);
        game.WaitForMatch();
        // The laptop is closed for a while. The match continues, because somebody else is in it.
        game.Run(100, stepsPerFrame: 3000);
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question whether to return to the match");
        Assert.StartsWith(Text("msg_game_lost"), Scenes.Find<ReEnterGamePanel>()!.myText.Content);
        Assert.Null(RunningGame.Message);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_whom_a_friends_server_no_longer_knows_is_told_and_starts_again()
    {
        using var game = new RunningGame(isFriendServer: true);
        game.LogIn();
        var data = game.Server.DataFolder;
        game.StopServer();
        // The friend restores a backup from before the player's first login.
        Directory.Delete(data, recursive: true);
        game.StartServer();
        AssertReasonAndLogIn(game, ErrUtils.ErrStr(ErrCode.AAA_PLAYER_NOT_EXIST));
    }

    [Fact]
    public void Without_UDP_the_player_has_to_wait_and_then_plays_over_TCP()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Udp.IsClosed = true;
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Run(0.7);
        var blocker = Scenes.Find<UserOperateBlocker>()!;
        Assert.True(blocker.mySign.ActiveInTree);
        game.WaitForMatch();
        Assert.False(blocker.mySign.ActiveInTree);
        Assert.InRange(game.LongestBlockSeconds, 0, MaxBlockSeconds);
    }

    [Fact]
    public void A_refusal_by_the_match_server_is_reported_and_does_not_block_the_player()
    {
        using var game = new RunningGame();
        game.LogIn();
        ConnectManager.Instance.OnGameLinked += ForgetCookie;
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Until(() => RunningGame.Message != null, "The message", checkInterval: 0.1);
        ConnectManager.Instance.OnGameLinked -= ForgetCookie;
        Assert.Equal(Text("msg_game_not_exist"), RunningGame.Message);
        Assert.False(UserOperateBlockManager.Instance.Block);

        static void ForgetCookie() => MeManager.Instance.GameCookie = -1;
    }

    [Fact]
    public void UDP_may_fail_in_the_middle_of_a_match()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        game.Udp.IsClosed = true;
        game.Until(() => WindowManager.Instance.IsWindowPopup(WindowName.RECONNECT_PANEL), "The reconnect window");
        game.Until(() => ConnectManager.Instance.GameStatus == GameConnectStatus.Success, "The match over TCP");
        game.Run(2);
        Assert.Equal((match, "Match", false), (MeManager.MainGame!.Id, Scenes.Current, WindowManager.Instance.HasWindowPopup()));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_who_loses_only_the_match_connection_can_return_to_the_match_from_the_lobby()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        // Nothing answers on this port, so the client can't reconnect to the match.
        MeManager.Instance.GameServerPort = 999;
        game.Match.Seats.People.Single().Link!.Close();
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question whether to return to the match");
        Assert.StartsWith(Text("msg_game_lost"), Scenes.Find<ReEnterGamePanel>()!.myText.Content);
        Scenes.Find<ReEnterGamePanel>()!.myReturnBtn.Click();
        game.WaitForMatch();
        Assert.Equal((match, null), (MeManager.MainGame!.Id, RunningGame.Message));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void After_quitting_during_a_match_its_mode_is_selected_at_the_next_start()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Play(11);
        DeviceManager.Instance.Logout();
        // The next start knows only what has been saved.
        MeManager.Instance.SelectedGameInfo = null;
        game.LogIn();
        Assert.Equal(11, MeManager.Instance.SelectedGameInfo!.ClassId);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_disconnected_player_sees_the_result_of_an_ended_match_and_is_not_asked_to_return(bool endsDuringQuestion)
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var match = game.Match;
        MeManager.Instance.GameServerPort = 999;
        match.Seats.People.Single().Link!.Close();
        if (endsDuringQuestion) game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question whether to return to the match");
        game.Run(2);
        match.Complete(winner: 0);
        var exp = MeManager.MainPlayer!.Exp;
        game.CloseResult();
        game.Run(2);
        Assert.Equal((exp + 40, null, null), (MeManager.MainPlayer.Exp, RunningGame.Message, Scenes.Find<ReEnterGamePanel>()));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(7, false), InlineData(7, true), InlineData(40, false)]
    public void Leaving_a_match_works_without_a_connection(double seconds, bool isFriendServer)
    {
        using var game = new RunningGame(isFriendServer: isFriendServer);
        game.LogIn();
        game.Play(10);
        game.Network.IsDown = true;
        // The client notices the failure while the player waits for the lobby.
        game.Run(2);
        LobbyManager.Instance.ReturnToLobby();
        game.Run(seconds);
        game.Network.IsDown = false;
        if (seconds > 20) AssertReasonAndLogIn(game, Text("no_connection"));
        else game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<LobbyUIRoot>() != null, "The lobby");
        game.Run(2);
        Assert.Equal((null, null), (Scenes.Find<ReEnterGamePanel>(), Scenes.Find<ReconnectPanel>()));
        Assert.DoesNotContain(game.Server.Matches.Running, match => match.Seats.People.Any());
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Until(() => MeManager.MainGame is { Started: true }, "The next match");
    }

    [Fact]
    public void Open_windows_show_a_purchase_and_a_kit_even_if_the_replies_are_lost()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Money] = 1000 });
        game.Run(2);
        game.Network.SetConditions(60);
        CharacterDetailPanel.Popup(100);
        WindowManager.Instance.Popup(WindowName.WEAPON_MANUAL_PANEL);
        Scenes.Find<WeaponManualPanel>()!.ShowKitPanel(301, openLeftPanel: true);
        game.Run(0.5);
        var (shop, slot) = (Scenes.Find<CharacterDetailPanel>()!, Scenes.Find<WeaponKitPanel>()!.mySlots[0]);
        Assert.Equal((true, 0), (shop.myUnlockBtn.Obj.Active, slot.myKit.KitID));
        OperPlayerCollectionActive.DoOperation(100);
        OperPlayerWearWeaponKit.DoOperation(0, 301, 8000);
        game.Run(0.1);
        BreakConnection();
        game.Until(() => MeManager.MainPlayer!.ExistCollection(100), "The new player data");
        Assert.Equal((false, 8000), (shop.myUnlockBtn.Obj.Active, slot.myKit.KitID));
        Assert.Empty(game.Errors);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_list_that_was_opened_while_the_connection_broke_is_filled_afterwards(bool restartsServer)
    {
        using var game = new RunningGame(isFriendServer: true);
        // Ben logs in first, so that the client gets another handle when it is the first to return after a restart.
        var ben = game.NewPlayer("ben").LogIn();
        game.LogIn();
        Assert.Equal(0, ben.Rename("Benno"));
        OperPlayerFollowAdd.DoOperation(ben.Id);
        game.Run(1);
        game.Network.SetConditions(60);
        WindowManager.Instance.Popup(WindowName.FRIEND_PANEL);
        game.Run(0.1);
        if (restartsServer)
        {
            game.StopServer();
            game.StartServer();
        }
        else BreakConnection();
        game.Run(3);
        Assert.Equal(["Benno"], Scenes.All<FriendsUnit>().Select(friend => friend.myName.Content));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0.1), InlineData(1)]
    public void A_player_whose_connection_breaks_after_accepting_an_invitation_is_in_the_room(double seconds)
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        var ben = game.NewPlayer("ben").LogIn().UnlockModes();
        game.Run(1);
        WindowManager.Instance.CloseAll();
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = 10, Faction = -1 }));
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = MeManager.MainPlayer!.Id }));
        game.Run(0.5);
        game.Network.SetConditions(60);
        Scenes.Find<InvitePanel>()!.myAcceptBtn.Click();
        game.Run(seconds);
        BreakConnection();
        game.Run(3);
        Assert.Equal((nameof(TeamPanel), 2), (WindowManager.Instance.GetTopWindow()?.Obj.Name, MeManager.MainTeam?.HumanMembers.Count()));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_player_whose_connection_breaks_while_leaving_a_match_can_stay_in_the_next_one()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10);
        var first = MeManager.MainGame!.Id;
        game.Network.SetConditions(60);
        LobbyManager.Instance.ReturnToLobby();
        // The server has received the request, but its reply is lost.
        game.Run(0.1);
        BreakConnection();
        game.Until(() => LobbyUIRoot.Instance is { Started: true }, "The lobby", checkInterval: 0.1);
        game.Play(10);
        game.Run(5);
        Assert.NotEqual(first, MeManager.MainGame?.Id ?? first);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_player_who_was_taken_out_of_a_match_is_asked_whether_to_return(bool returns)
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Score] = 20 });
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        game.NewPlayer("anna", PasswordStore.Find("anna")!).LogIn();
        game.Until(() => RunningGame.Message != null, "The message");
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question whether to return to the match");
        Assert.Contains("costs a star", Scenes.Find<ReEnterGamePanel>()!.myText.Content);

        // Escape closes the question without an answer, so it is asked again whatever the player wants to play next.
        game.Tap(Key.Escape, 1);
        Assert.Null(Scenes.Find<ReEnterGamePanel>());
        MatchLauncher.Start(MatchLauncher.Modes[0]);
        game.Run(1);
        Assert.Null(RunningGame.Message);
        var question = Scenes.Find<ReEnterGamePanel>()!;
        (returns ? question.myReturnBtn : question.myLeaveBtn).Click();
        if (returns)
        {
            game.WaitForMatch();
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
