using Client;
using Common;
using Engine;
using NetTests;

namespace ClientTests.Services;

/// <summary>The practice server goes with the window that brought it. Whoever played there goes on with the next one by himself.</summary>
public class NextServerTests
{
    static string Text(string key) => LanguageManager.Instance.GetText(key);
    static string? Strip => Scenes.Find<SystemMsgPanel>() is { myContent.Active: true } strip ? strip.myMsgText.Content : null;
    static TeamPanel? Room => Scenes.Find<TeamPanel>();

    /// <param name="silently">The client has to notice that nobody answers.</param>
    static void Replace(RunningGame game, bool silently = false)
    {
        game.StopServer(silently);
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The loss", lookEvery: 0.1);
        game.Run(2);
        Assert.Equal((ConnectStatus.Success, "anna"), (ConnectManager.Instance.Status, MeManager.MainPlayer?.UserName));
    }

    static void HasAllAndCanPlay(RunningGame game, int stars)
    {
        Assert.Equal(stars, MeManager.MainPlayer!.Score);
        game.KnowsWhatNewcomersKnow();
        game.Play(10);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Nobody_waits_for_what_he_asked_of_the_last_one()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.StopServer();
        OperPlayerTeamCreate.DoOperation(10, true, -1);
        Assert.True(UserOperateBlockManager.Instance.Block);
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The loss", lookEvery: 0.03);
        Assert.False(UserOperateBlockManager.Instance.Block);
    }

    [Fact]
    public void Who_is_logging_in_sees_that_it_goes_on()
    {
        using var game = new RunningGame(isPractice: true);
        game.Network.SetConditions(50);
        game.PressPlay();
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Login, "The login", lookEvery: 0.03);
        game.StopServer();
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.NoneLink, "The loss", lookEvery: 0.03);
        game.Run(0.1);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL));
        game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success, "The player");
        game.Run(0.1);
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.CONNECT_PANEL));
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void In_the_lobby_he_keeps_what_he_has_open_and_reads_why(bool silently)
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.Run(3);
        var lobby = LobbyUIRoot.Instance;
        DrawPanel.Popup(16, new DrawSaver());
        var drawing = Scenes.Find<DrawPad>()!.myDrawImage;
        drawing.Fill(new(1, 2, 3, 255), (0, 0));
        Replace(game, silently);
        Assert.Equal((Text("server_closed"), null), (Strip, RunningGame.Message));
        Assert.Equal((lobby, drawing), (LobbyUIRoot.Instance, Scenes.Find<DrawPad>()?.myDrawImage));
        Assert.True(drawing.myHistory.DirtySinceLastSave);

        // He can save it there.
        Scenes.Find<DrawPanel>()!.mySaveBtn.Click();
        game.Until(() => RunningGame.Message != null, "The word that it is saved");
        Assert.Equal(Text("draw_saved"), RunningGame.Message);
        HasAllAndCanPlay(game, 0);
    }

    [Fact]
    public void Friends_find_themselves_in_their_room_again()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        var ben = game.NewPlayer("ben").LogIn();
        ben.Award(PlayerItemType.Exp, 10000);
        game.Run(0.5);
        // His new level has much to tell.
        WindowManager.Instance.CloseAll();
        OperPlayerTeamCreate.DoOperation(10, true, -1);
        game.Until(() => Room != null, "The room");
        var number = MeManager.MainTeam!.Id;
        OperPlayerTeamInvite.DoOperation(ben.Id);
        game.Run(0.5);
        ben.JoinTeam(number);

        Replace(game);
        ben.LogIn();
        game.Run(1);
        Assert.Equal((Text("server_closed"), number, number), (Strip, MeManager.MainTeam?.Id, ben.Team?.Id));
        Assert.Equal(2, MeManager.MainTeam!.HumanMembers.Count());
        Assert.True(Room!.myStartObj.ActiveInTree);
        Room.myStartBtn.Click();
        game.AwaitMatch();

        // It is gone with its server, too. The room isn't.
        Replace(game);
        game.Until(() => RunningGame.Message != null, "The reason");
        Assert.Equal(Text("server_closed_match"), RunningGame.Message);
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        // She has never had a lesson, and wants none now.
        Scenes.Find<ConfirmDialog>()!.myCancelBtn!.Click();
        game.Run(1);
        Assert.Equal(number, MeManager.MainTeam?.Id);
        Assert.NotNull(Room);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(10, false), InlineData(10, true), InlineData(34, false)]
    public void A_match_is_over_and_costs_nothing(int mode, bool silently)
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Score] = 20 });
        game.Play(mode);
        Replace(game, silently);
        game.Until(() => RunningGame.Message != null, "The reason");
        Assert.Equal((Text("server_closed_match"), null), (RunningGame.Message, Scenes.Find<ReEnterGamePanel>()));
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        HasAllAndCanPlay(game, 20);
    }

    [Fact]
    public void Who_loses_his_first_lesson_can_have_it_again()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        MatchLauncher.StartLesson();
        game.AwaitMatch();
        Replace(game);
        game.Until(() => RunningGame.Message != null, "The reason");
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        Scenes.Find<ConfirmDialog>()!.myConfirmBtn!.Click();
        game.AwaitMatch();
        Assert.Equal(GameType.Guide, MeManager.MainGame!.Info.GameType);
    }

    [Fact]
    public void A_match_whose_server_was_only_silent_goes_on()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.Play(10);
        var match = MeManager.MainGame!.Id;
        game.Network.IsDown = true;
        game.Until(() => ConnectManager.Instance.Status != ConnectStatus.Success, "The loss");
        game.Network.IsDown = false;
        game.Until(() => ConnectManager.Instance is { Status: ConnectStatus.Success, GameStatus: GameConnectStatus.Success }, "Both links");
        game.Run(1);
        Assert.Equal((match, "Match", false), (MeManager.MainGame!.Id, Scenes.Current, WindowManager.Instance.HasWindowPopup()));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_sees_his_result_sees_it_to_its_end_and_keeps_his_prizes()
    {
        using var game = new RunningGame(isPractice: true);
        game.LogIn();
        game.Play(10);
        game.Match.Complete(winner: 0);
        game.Until(() => Scenes.Current == "GameComplete", "The result");
        var (exp, stars) = (MeManager.MainPlayer!.Exp, MeManager.MainPlayer.Score);
        Replace(game);
        Assert.Equal(("GameComplete", exp), (Scenes.Current, MeManager.MainPlayer.Exp));
        game.SeeResult();
        game.Until(() => RunningGame.Message != null, "The reason");
        Assert.Equal(Text("server_closed"), RunningGame.Message);
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        HasAllAndCanPlay(game, stars);
    }
}
