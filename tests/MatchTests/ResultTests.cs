using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>The way from the end of a match back to the lobby, and the countdown of toys that are knocked out.</summary>
public class ResultTests : MatchTest
{
    static T Window<T>() where T : Component => Scenes.Find<T>()!;

    void End(int winner, params int[] best) => Receive<MsgGameComplete>(new GameCompleteMsg
    {
        Win = winner == 0, WinFaction = winner, Mvp = [.. best.Select(toy => Toy(toy).myEntity!.Id)], Rank = 1, KillCount = 3,
        AwardDict = new() { [PlayerItemType.Exp] = 40, [PlayerItemType.Money] = 10 }, MoneyReason = new() { [MoneyReason.Win] = 10 },
    });

    void KnockMeOut(int by) => Do(Me, new DieActionEntity { SourceInfo = new(Toy(by).myEntity!.Id) });

    [Fact]
    public void The_result_shows_the_winners_and_their_best_player_and_leads_back_to_the_lobby()
    {
        Enter(Vector3.Zero, new(2, 0, 3), new(3, 0, 1), new(4, 0, 1), new(5, 0, 1));
        End(winner: 0, best: [1, 0, 2]);
        Run(1);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.GAME_END_PANEL));
        Run(2.5);
        Assert.Equal(("GameComplete", null), (Scenes.Current, MeManager.MainGame));

        // Three players of the local side and two of the other. Of two best players, the last one is shown.
        var window = Window<GameTeamCompletePanel>();
        Assert.Equal((3, 2), (window.myMeSlot.Children.Count, window.myEnemySlot.Children.Count));
        Assert.Equal([true, true, true, false], window.myMeModelSlots.Select(stand => stand.Active));
        Assert.Equal("Toy 2", window.myMvpText.Content);
        Assert.Equal(window.myMeSlot.Children[1], window.myMeMvpObj.Parent);
        Assert.Equal([true, false, false], window.myMeSlot.Children.Select(name => name.Get<CompleteMeItem>()!.myYouObj.Active));
        Assert.False(window.myAwardPanel!.Obj.Active);
        Run(7);
        Assert.True(window.myMeSlot.ActiveInTree);
        window.myCloseBtn.Click();
        Run(3);
        Assert.True(window.myCloseMvpBtn.Obj.ActiveInTree);
        Assert.False(window.myMeSlot.ActiveInTree);
        window.myCloseMvpBtn.Click();
        Run(5);
        Assert.True(window.myMeSlot.ActiveInTree);
        window.myAwardPanel.myCloseBtn!.Click();
        Run(1);
        Assert.Equal(("Lobby", null), (Scenes.Current, GameCompleteManager.Instance.MeCharacter));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Without_a_best_player_the_prizes_come_at_once_and_without_prizes_one_click_leads_back()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        End(winner: 1, best: [1]);
        Run(4);
        var window = Window<GameTeamCompletePanel>();
        Assert.Equal((true, false), (window.myAwardPanel!.Obj.Active, window.myCloseBtn.Obj.Active));
        var result = GameCompleteManager.Instance;
        var (all, me) = (result.EndCharacterList, result.MeCharacter!);
        window.Init(all, me, 1, null, [], null);
        Assert.Equal(["Init GameTeamCompletePanel duplicate"], Errors);

        WindowManager.Instance.DestroyWindow(WindowName.GAME_TEAM_COMPLETE_PANEL);
        result.AwardDict!.Clear();
        GameTeamCompletePanel.Popup(result);
        Run(1);
        window = Window<GameTeamCompletePanel>();
        Assert.False(window.myAwardPanel!.Obj.Active);
        window.myCloseBtn.Click();
        Run(1);
        Assert.Equal("Lobby", Scenes.Current);
    }

    [Theory]
    [InlineData(0, "No. 1!", 0)]
    [InlineData(1, "No. 2!", 1)]
    [InlineData(7, "No. 8!", 2)]
    public void The_individual_result_shows_the_place_of_the_player(int rank, string words, int imageIndex)
    {
        Scenes.Load("Lobby");
        Run(Frame);
        var result = SampleMatch.SetSampleResult();
        result.Rank = rank;
        result.WinFaction = 1;
        GameIndividualCompletePanel.Popup(result);
        Run(5);
        var window = Window<GameIndividualCompletePanel>();
        Assert.Equal((words, "40", "31"), (window.myRank.Content, window.myMarbles.Content, window.myOtherMarbles.Content));
        SceneObject[] images = [window.myRankImg1, window.myRankImg2, window.myRankImg3];
        Assert.Same(images[imageIndex], Assert.Single(images, image => image.Active));
        // Only the first three places have medals.
        Assert.Equal(rank < 3 ? "" : $"{rank + 1}", window.myLaterPlace!.myIndexText.Content);
        Assert.Equal((true, false), (window.myAwardPanel!.myCloseBtn!.Obj.ActiveInTree, window.myCloseBtn.Obj.Active));
        // Somebody else has won and stands beside the player.
        Assert.Equal(("Lily", true), (window.myOtherName.Content, window.myCrown.Active));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_respawn_countdown_moves_aside_while_the_score_table_is_open()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        KnockMeOut(by: 1);
        Run(0.5);
        var countdown = Window<MeRelivePanel>().myTimeText.Obj;
        Assert.Equal(0, countdown.Position.X, 0.1f);
        var opener = Scenes.Find<DetailScoreTopBar>()!.myClickArea.Get<Button>()!;
        opener.Click();
        Run(1);
        var table = Scenes.Find<DetailScorePanel>()!.Obj;
        Assert.InRange(countdown.ToWorld(new(countdown.Area!.Min, 0)).X, table.ToWorld(new(table.Area!.Max, 0)).X, Screen.Width / 2f);
        opener.Click();
        Run(1);
        Assert.Equal(0, countdown.Position.X, 0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_respawn_countdown_runs_once_and_ends_with_the_match_or_the_respawn()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Toy(1).myCharacterEntity!.Name = "<size=99>Big";
        KnockMeOut(by: 1);
        var window = Window<MeRelivePanel>();
        Assert.Contains("<size=99>Big", window.myText.Layout.PlainText);
        Run(2.5);
        Assert.Equal("2", window.myTimeText.Content);
        // The panel covers the joystick.
        var stick = GameUIRoot.Instance!.myJoystickPanel!.Get<Group>()!;
        Assert.Equal(0, stick.Opacity);

        // Another knock-out before the end, without an attacker.
        window.Init(null, 4.5f);
        Assert.Equal(LanguageManager.Instance.GetText("msg_kill_self"), window.myText.Content);
        List<string> shown = [];
        for (var i = 0; i < 6; i++)
        {
            shown.Add(window.myTimeText.Content);
            Run(1);
        }
        Assert.Equal(["4", "3", "2", "1", "0", "0"], shown);

        Receive<MsgGameCharacterRelive>(new CharacterReliveMsg { CharacterId = Me.myEntity!.Id, Rot = Quaternion.Identity });
        Run(Frame);
        Assert.False(window.Obj.Active);
        Run(0.5);
        Assert.Equal(1, stick.Opacity);
        KnockMeOut(by: 0);
        Assert.True(window.Obj.Active);
        End(winner: 0);
        Run(Frame);
        Assert.False(window.Obj.Active);
        Assert.Empty(Errors);
    }
}
