using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>Messages, scores and health bars that are shown during a match.</summary>
public class FeedTests : MatchTest
{
    static string? Line => BattleMsgPanel.Instance!.myBackground.Active ? BattleMsgPanel.Instance.myText.Layout.PlainText : null;

    static CharacterGameData Data(int toy, int streak, int killer = -1, int kills = 0, int score = 0, int falls = 0) => new()
    {
        CharacterId = Toy(toy).myEntity!.Id, Faction = toy % 2,
        OnceKillCount = streak, LastKillerId = killer < 0 ? 0 : Toy(killer).myEntity!.Id,
        KillCount = kills, Score = score, DieCount = falls,
    };

    [Theory]
    [InlineData(1, 2, 0, null)]
    [InlineData(2, 3, 0, "Toy 1 is warming up: 3 in a row!")]
    [InlineData(11, 12, 0, "Toy 1 is the king of the toy box!")]
    [InlineData(2, 0, 0, null)]
    [InlineData(5, 0, 0, "Toy 0 turned Toy 1 into a pancake.")]
    [InlineData(12, 0, 1, "Toy 1 took the crown off themselves!")]
    public void Streaks_and_their_ends_are_announced(int before, int now, int killer, string? expected)
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Game.PlayerKillRecorder.UpdateGameData(Data(1, before));
        Run(60);
        Game.PlayerKillRecorder.UpdateGameData(Data(1, now, killer));
        Run(Frame);
        Assert.Equal(expected, Line);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Messages_follow_each_other_and_wait_while_the_feed_is_paused()
    {
        Enter(Vector3.Zero);
        var feed = BattleMsgManager.Instance!;
        foreach (var text in new[] { "one", "two", "three" }) feed.ShowMsg(text);
        var shown = new List<string?>();
        for (var i = 0; i < 2; i++)
        {
            shown.Add(Line);
            Run(BattleMsgPanel.Instance!.myTime + Frame);
        }
        BattleMsgPanel.Instance!.Pause();
        shown.Add(Line);
        feed.ShowMsg("four");
        Run(10);
        shown.Add(Line);
        BattleMsgPanel.Instance.Restart();
        shown.Add(Line);
        Run(20);
        shown.Add(Line);
        Assert.Equal(["one", "two", null, null, "four", null], shown);
    }

    [Fact]
    public void The_leader_announces_each_warning_score_that_it_passes()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var scores = Game.FactionScoreRecorder;
        var warnings = scores.Info!.WarningScores!;
        var messages = new List<string>();
        BattleMsgManager.Instance!.OnShowMsg += (text, _) => messages.Add(UIUtils.StripSymbols(text)!);
        scores.UpdateFactionScore(1, warnings[0]);
        scores.UpdateFactionScore(0, warnings[0]);
        Assert.Equal([$"The other side has {warnings[0]} stars!"], messages);
        // A jump past several scores counts for each of them.
        scores.UpdateFactionScore(0, warnings[^1]);
        Assert.Equal(Enumerable.Repeat($"Your side has {warnings[^1]} stars!", warnings.Length - 1), messages.Skip(1));
        Assert.Equal($"{warnings[^1]}", Scenes.Find<FactionScorePanel>()!.mySelfScore.myText!.Content);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(true, 0.456f, "You knocked out Toy 1. Your share: 45%")]
    [InlineData(false, 1.2f, "Toy 1 is out, 100% thanks to you!")]
    public void A_player_who_took_part_in_a_knock_out_reads_their_part_of_the_damage(bool isKiller, float fraction, string expected)
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var contribution = new KillContributeMsg { CharacterId = Toy(1).myEntity!.Id, IsKiller = isKiller, Hp = fraction };
        Receive<MsgKillContribute>(contribution);
        Assert.Equal(expected, BattleMeMsgPanel.Instance!.mySlot.Children.Single().FindInChildren<Text>()!.Layout.PlainText);
    }

    [Fact]
    public void An_assist_is_counted_at_once()
    {
        Enter(Vector3.Zero, new(2, 0, 3), new(3, 0, 1));
        var (me, fallen, winner) = (Me.myEntity!.Id, Toy(1).myEntity!.Id, Toy(2).myEntity!.Id);
        Game.PlayerKillRecorder.CountHit(fallen, me, 0.3f);
        Game.PlayerKillRecorder.CountKnockOut(fallen, winner);
        Game.PlayerKillRecorder.UpdateGameData(Data(1, 0));
        var panel = Scenes.Find<MeScorePanel>()!;
        Assert.Equal(("0", "1", "0"), (panel.myKillText.Content, panel.myHelpText.Content, panel.myDieText.Content));
    }

    [Fact]
    public void The_score_table_lists_every_player_once_with_the_best_first()
    {
        Enter(Vector3.Zero, new(2, 0, 3), new(3, 0, 1));
        Game.PlayerKillRecorder.UpdateGameData(Data(0, 0, score: 2, kills: 1, falls: 2));
        Game.PlayerKillRecorder.UpdateGameData(Data(1, 0, score: 5000));
        Game.PlayerKillRecorder.UpdateGameData(Data(2, 0, score: 2, kills: 1, falls: 1));
        var table = Scenes.Find<DetailScorePanel>()!;
        Assert.Equal(["Toy 1", "Toy 2", "Toy 0"],
            table.myGrid.Children.Where(row => row.Active).Select(row => row.Get<DetailScoreItem>()!.myNameText!.Layout.PlainText));
        Assert.Null(table.mySelfRankItem);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_health_bar_shows_for_a_moment_after_a_change()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var enemy = Toy(1);
        var bar = Scenes.All<AttachHpSpriteUI>(includeInactive: true).Single(bar => bar.myCharacter == enemy);
        Run(4);
        Assert.False(bar.mySliderObj.Active);
        enemy.myCharacterEntity!.Hp = 2500;
        Assert.Equal((true, 0.25f, bar.myLowHPColor[2]), (bar.mySliderObj.Active, bar.mySlider.value, bar.myHpRenderer.Colour));

        // The time runs on even while nobody sees the toy.
        enemy.SetVisible(false, VisibleFlag.FADE);
        Run(4);
        enemy.SetVisible(true, VisibleFlag.FADE);
        Run(Frame);
        Assert.False(bar.mySliderObj.Active);

        // Neither the health bar nor the hearts of a healing effect give away a hidden toy.
        Do(enemy, MyActionType.Hide);
        enemy.SetVisible(false, VisibleFlag.FADE);
        TriggerManager.Play(41039, enemy.Obj);
        enemy.myCharacterEntity.Hp = 5000;
        Run(0.2);
        Assert.False(bar.mySliderObj.ActiveInTree);
        Assert.DoesNotContain(Scenes.All(), obj => obj.Name == "Hearts" && obj.Get<Particles>() is { Enabled: true });
        Assert.Empty(Errors);
    }
}
