using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>A practice server ends with the window that started it. Its players continue automatically on the next one.</summary>
public class NextServerTests
{
    static string Text(string key) => LanguageManager.Instance.GetText(key);
    static string? Strip => Scenes.Find<SystemMsgPanel>() is { myContent.Active: true } strip ? strip.myMsgText.Content : null;
    static TeamPanel? Room => Scenes.Find<TeamPanel>();

    /// <param name="silently">Whether the client has to notice on its own that the server no longer answers.</param>
    static void ReplaceServer(RunningGame game, bool silently = false)
    {
        game.StopServer(silently);
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The disconnection", checkInterval: 0.1);
        game.Run(2);
        Assert.Equal((ConnectStatus.Success, "anna"), (ConnectManager.Instance.Status, MeManager.MainPlayer?.UserName));
    }

    static void AssertCanPlay(RunningGame game, int stars)
    {
        Assert.Equal(stars, MeManager.MainPlayer!.Score);
        game.AssertMatchesFreshLogin();
        game.Play(10);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Requests_to_the_old_server_no_longer_block_the_player()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.StopServer();
        OperPlayerTeamCreate.DoOperation(10, true, -1);
        Assert.True(UserOperateBlockManager.Instance.Block);
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The disconnection", checkInterval: 0.03);
        Assert.False(UserOperateBlockManager.Instance.Block);
    }

    [Fact]
    public void A_login_in_progress_continues_visibly_on_the_next_server()
    {
        using var game = new RunningGame(isPractice: true);
        game.Network.SetConditions(50);
        game.PressPlay();
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Login, "The login", checkInterval: 0.03);
        game.StopServer();
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.NoneLink, "The disconnection", checkInterval: 0.03);
        game.Run(0.1);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL));
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The login");
        game.Run(0.1);
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL));
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void In_the_lobby_open_windows_stay_open_and_the_reason_is_shown(bool silently)
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.Run(3);
        var lobby = LobbyUIRoot.Instance;
        DrawPanel.Popup(16, new DrawSaver());
        var drawing = Scenes.Find<DrawPad>()!.myDrawImage;
        drawing.Fill(new(1, 2, 3, 255), (0, 0));
        ReplaceServer(game, silently);
        Assert.Equal((Text("server_closed"), null), (Strip, RunningGame.Message));
        Assert.Equal((lobby, drawing), (LobbyUIRoot.Instance, Scenes.Find<DrawPad>()?.myDrawImage));
        Assert.True(drawing.myHistory.DirtySinceLastSave);

        // The drawing can be saved on the next server.
        Scenes.Find<DrawPanel>()!.mySaveBtn.Click();
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal(Text("draw_saved"), RunningGame.Message);
        AssertCanPlay(game, 0);
    }

    [Fact]
    public void Friends_are_back_in_their_room()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        var ben = game.NewPlayer("ben").LogIn();
        ben.Award(PlayerItemType.Exp, 10000);
        game.Run(0.5);
        // Close the windows that announce what the new level unlocks.
        WindowManager.Instance.CloseAll();
        OperPlayerTeamCreate.DoOperation(10, true, -1);
        game.Until(() => Room != null, "The room");
        var number = MeManager.MainTeam!.Id;
        OperPlayerTeamInvite.DoOperation(ben.Id);
        game.Run(0.5);
        ben.JoinTeam(number);

        ReplaceServer(game);
        ben.LogIn();
        game.Run(1);
        Assert.Equal((Text("server_closed"), number, number), (Strip, MeManager.MainTeam?.Id, ben.Team?.Id));
        Assert.Equal(2, MeManager.MainTeam!.HumanMembers.Count());
        Assert.True(Room!.myStartObj.ActiveInTree);
        Room.myStartBtn.Click();
        game.WaitForMatch();

        // The match has ended with its server, too, but the room hasn't.
        ReplaceServer(game);
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal(Text("server_closed_match"), RunningGame.Message);
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        // The player has never had the tutorial and declines it.
        Scenes.Find<ConfirmDialog>()!.myCancelBtn!.Click();
        game.Run(1);
        Assert.Equal(number, MeManager.MainTeam?.Id);
        Assert.NotNull(Room);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(10, false), InlineData(10, true), InlineData(34, false)]
    public void A_match_is_over_but_costs_nothing(int mode, bool silently)
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Score] = 20 });
        game.Play(mode);
        ReplaceServer(game, silently);
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal((Text("server_closed_match"), null), (RunningGame.Message, Scenes.Find<ReEnterGamePanel>()));
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        AssertCanPlay(game, 20);
    }

    [Fact]
    public void An_interrupted_tutorial_can_be_repeated()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        MatchLauncher.StartTutorial();
        game.WaitForMatch();
        ReplaceServer(game);
        game.Until(() => RunningGame.Message != null, "The message");
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        Scenes.Find<ConfirmDialog>()!.myConfirmBtn!.Click();
        game.WaitForMatch();
        Assert.Equal(GameType.Guide, MeManager.MainGame!.Info.GameType);
    }

    [Fact]
    public void A_match_continues_if_its_server_was_only_unreachable()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        game.Network.IsDown = true;
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The disconnection");
        game.Network.IsDown = false;
        game.Until(
            () => ConnectManager.Instance is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success }, "Both connections");
        game.Run(1);
        Assert.Equal((match, "Match", false), (MeManager.MainGame!.Id, Scenes.Current, WindowManager.Instance.HasWindowPopup()));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void An_open_result_stays_open_and_the_rewards_are_kept()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.Play(10);
        game.Match.Complete(winner: 0);
        game.Until(() => Scenes.Current == "GameComplete", "The result");
        var (exp, stars) = (MeManager.MainPlayer!.Exp, MeManager.MainPlayer.Score);
        ReplaceServer(game);
        Assert.Equal(("GameComplete", exp), (Scenes.Current, MeManager.MainPlayer.Exp));
        game.CloseResult();
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal(Text("server_closed"), RunningGame.Message);
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        AssertCanPlay(game, stars);
    }
}
