using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The tools of game masters, tested against a real server.</summary>
public class GameMasterTests
{
    [Fact]
    public void A_game_master_can_list_running_matches_and_end_only_those_that_are_stuck()
    {
        using var game = new RunningGame();
        game.LogIn();
        var ben = game.NewPlayer("ben").LogIn();
        Assert.Equal(0, ben.StartGame());

        MeManager.MainPlayer!.IsGM = false;
        Scenes.Find<GMBtn>()!.Obj.Get<Button>()!.Click();
        Assert.Null(Scenes.Find<GMPanel>());
        MeManager.MainPlayer.IsGM = true;
        Scenes.Find<GMBtn>()!.Obj.Get<Button>()!.Click();
        game.Run(1);
        var panel = Scenes.Find<GMPanel>()!;
        panel.PlayerId.Text = "ben";
        panel.myConfirmBtn!.Click();
        game.Run(0.1);
        Assert.True(panel.myBlinkTweenPlayerId.myTweener.Enabled && panel.myBlinkTweenGameId.myTweener.Enabled);
        Assert.Null(RunningGame.Message);
        panel.PlayerId.Text = "999999";
        panel.myConfirmBtn.Click();
        game.Until(() => RunningGame.Message != null, "The message");

        panel.myGameListBtn.Click();
        game.Until(() => Scenes.Find<GMGameListItem>() != null, "The list");
        var list = Scenes.Find<GMGameListPanel>()!;
        var row = Scenes.Find<GMGameListItem>()!;
        Assert.Equal((ben.Id, "1/1", "1"), (row.PlayerId, list.myPageText.Content, list.myGameCount.Content));
        Assert.False(row.DestroyBtn.Interactable);

        var info = new LobbyInGamePlayerInfo
        {
            PlayerId = ben.Id, GameId = row.GameId, GameClassId = 10, Style = (GameStyle)7, PlayerCount = 3, TimeElapsed = 1799.9f,
        };
        row.Init(info);
        Assert.Equal((false, "29m 59s"), (row.DestroyBtn.Interactable, row.PlayerGameTimeText.Content));
        Assert.EndsWith("(public [3]", row.PlayerGameText.Content);
        info.TimeElapsed = 1800;
        row.Init(info);
        row.DestroyBtn.Click();
        game.Until(() => list.myGameCount.Content == "0", "The list without the match");
        Assert.Null(Scenes.Find<GMGameListItem>());

        panel.myGaMaInfoListBtn.Click();
        game.Until(() => Scenes.Find<GMGaMaInfoListItem>() is { CountText.Content: "Count:0" }, "The servers");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Players_who_are_appointed_while_they_are_in_the_lobby_see_the_button_of_game_masters()
    {
        using var game = new RunningGame();
        game.LogIn();
        foreach (var isMaster in (bool[])[false, true])
        {
            // The server sends a new record when the client logs in again after a restart.
            var player = (Player)MeManager.MainPlayer!.Clone()!;
            player.IsGM = isMaster;
            MeManager.Instance.Player = player;
            Assert.Equal(isMaster, LobbyUIRoot.Instance!.myGM!.Active);
        }
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Clicking_a_player_opens_their_match_for_watching()
    {
        using var game = new RunningGame();
        game.LogIn();
        var ben = game.NewPlayer("ben").LogIn();
        Assert.Equal(0, ben.StartGame());
        ben.Until(() => ben.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var client = new MatchClient(ben);
        client.Enter();
        ben.Until(() => client.Game.Started);

        GMGameListPanel.Open();
        game.Until(() => Scenes.Find<GMGameListItem>() != null, "The list");
        Scenes.Find<GMGameListItem>()!.Obj.Get<Button>()!.Click();
        game.WaitForMatch();
        Assert.Null(MeManager.MainCharacterEntity);
        Assert.Empty(game.Errors);
    }

    [Theory, InlineData(10), InlineData(17)]
    public void An_observer_sees_the_end_of_the_match_and_returns_to_the_lobby(int mode)
    {
        using var game = new RunningGame();
        game.LogIn();
        var ben = game.NewPlayer("ben").LogIn().UnlockModes();
        MatchClient.Start(ben, mode);
        OperPlayerObserveGame.DoOperation(0, ben.Id);
        game.WaitForMatch();
        game.Match.Scheduler.Post(() => game.Match.Complete(winner: 0));
        game.Run(2);
        Assert.Equal(LanguageManager.Instance.GetText("finished"), Scenes.Find<GameEndPanel>()?.myWords.Obj.Get<Text>()!.Content);
        game.Run(4);
        Assert.Equal(("Lobby", null), (Scenes.Current, RunningGame.Message));
        Assert.Empty(game.Errors);
    }
}
