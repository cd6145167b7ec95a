using Common;
using Server;

namespace NetTests;

/// <summary>The comparisons that decide who has won, whose a knock-out is, and what it was worth.</summary>
public class DecisionTests : Duel
{
    [Theory]
    [InlineData(3, 1, 0)]
    [InlineData(1, 3, 1)]
    public void When_the_time_is_up_the_side_that_leads_has_won(int first, int second, int winner)
    {
        Lead(first, second);
        world.Run(0.2);
        Assert.Equal((true, winner), (match.Game.End, match.Winner));
        foreach (var client in new[] { anna, ben })
        {
            var result = client.Told<GameCompleteMsg>().Single();
            Assert.Equal((client.Me!.Faction == winner, winner), (result.Win, result.WinFaction));
        }
    }

    [Fact]
    public void When_the_time_is_up_and_nobody_leads_the_next_star_decides()
    {
        Lead(2, 2);
        world.Run(5);
        Assert.False(match.Game.End);
        match.Scheduler.Post(() => match.Rules.SetScore(1, 3));
        world.Run(0.2);
        Assert.Equal((true, 1), (match.Game.End, match.Winner));
    }

    /// <summary>Sets the scores, and the clock to the end of the time.</summary>
    void Lead(int first, int second) => match.Scheduler.Post(() =>
    {
        match.Rules.SetScore(0, first);
        match.Rules.SetScore(1, second);
        match.Game.StartTime -= (long)(match.Game.Info.TimeLimit * 1000);
    });

    /// <summary>Ben is hit by enemies in turn, the last time with all that he has left; "himself" is a fall of his own.</summary>
    [Theory]
    [InlineData("anna mate", "mate")]
    [InlineData("mate anna", "anna")]
    [InlineData("anna mate anna", "anna")]
    [InlineData("anna mate himself", "mate")]
    [InlineData("anna long himself", null)]
    public void A_knock_out_is_his_who_hit_last(string hits, string? winner)
    {
        var toys = new Dictionary<string, CharacterEntity> { ["anna"] = Anna, ["himself"] = Ben, ["mate"] = Mate };
        var turns = hits.Split(' ');
        foreach (var (turn, who) in turns.Index())
        {
            if (who == "long") world.Run(KnockoutSystem.KillCreditSeconds + 1);
            else match.Scheduler.Post(() => match.Damage.ApplyDamage(Ben, toys[who], turn < turns.Length - 1 ? 1 : 10000));
            world.Run(0.2);
        }
        Assert.Equal(0, Ben.Hp);
        foreach (var (name, toy) in toys)
            Assert.Equal(name == winner ? 1 : 0, match.Game.PlayerKillRecorder.GetGameData(toy)!.KillCount);
        Assert.Equal(winner == null ? 0 : 1, match.Game.FactionScoreRecorder.GetFactionScore(Anna.Faction));
    }

    [Fact]
    public void The_star_that_fills_the_score_wins_at_once_and_the_best_of_the_side_is_named()
    {
        match.Scheduler.Post(() => match.Rules.SetScore(Anna.Faction, match.Game.Info.FactionScoreInfo!.CompleteScore - 3));
        foreach (var toy in new[] { Mate, Anna, Anna })
        {
            Assert.False(match.Game.End);
            match.Scheduler.Post(() => match.Damage.ApplyDamage(Ben, toy, 10000));
            world.Run(0.3);
            Assert.Equal(0, Ben.Hp);
            if (!match.Game.End) world.Run(match.Game.Info.ReliveDelay + match.Game.Info.ReliveInvisible + 1);
        }
        Assert.Equal((true, Anna.Faction), (match.Game.End, match.Winner));
        var results = new[] { anna, ben }.Select(client => client.Told<GameCompleteMsg>().Single()).ToList();
        Assert.Equal([Anna.Id], results[0].Mvp);
        // Nobody has done more than she, and everybody more than he.
        Assert.Equal([0, match.Game.Info.MaxPlayerCount - 1], results.Select(result => result.Rank));
    }

    [Fact]
    public void In_every_rank_a_win_brings_a_star_and_more_than_a_loss_which_costs_one_but_for_beginners()
    {
        var seat = match.Seats.FindPlayer(Anna)!;
        var me = seat.Session!.EditPlayer();
        foreach (var stars in (int[])[1, .. PlayerRankManager.Instance.RankScoreList, Const.PROTECT_RANK_STAR, Const.PROTECT_RANK_STAR + 1])
        {
            var isBeginner = stars <= Const.PROTECT_RANK_STAR;
            var (win, loss) = (End(true), End(false));
            Assert.Equal((1, stars + 1), (win.Told, win.Stars));
            // Nobody reads that he has lost a star which he keeps.
            Assert.Equal(isBeginner ? (0, stars) : (-1, stars - 1), (loss.Told, loss.Stars));
            Assert.True(win.Money > loss.Money && win.Medals > loss.Medals, $"{stars} stars: {win}, {loss}");
            Assert.True(win.Exp >= loss.Exp && loss.Exp > 0, $"{stars} stars: {win}, {loss}");

            (int Told, int Stars, int Money, int Medals, int Exp) End(bool isWon)
            {
                me.PlayerItemSet(PlayerItemType.Medal, 0);
                me.PlayerItemSet(PlayerItemType.Score, stars);
                var result = new MatchResult(isWon, isWon ? Anna.Faction : Ben.Faction, [], 0);
                var awards = Awards.Give(match.Game, seat, seat.Session!, result).AwardDict;
                return (awards.GetValueOrDefault(PlayerItemType.Score), me.Score, awards.GetValueOrDefault(PlayerItemType.Money),
                    awards[PlayerItemType.Medal], awards[PlayerItemType.Exp]);
            }
        }
    }
}
