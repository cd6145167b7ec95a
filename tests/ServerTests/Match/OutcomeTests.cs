using Common;
using Server;

namespace ServerTests;

/// <summary>Who wins a match, who gets the credit for a knockout, and what the result is worth.</summary>
public class OutcomeTests : Duel
{
    [Theory]
    [InlineData(3, 1, 0)]
    [InlineData(1, 3, 1)]
    public void The_leading_side_wins_when_the_time_is_up(int first, int second, int winner)
    {
        SetScoresAtTimeLimit(first, second);
        world.Run(0.2);
        Assert.Equal((true, winner), (match.Game.End, match.Winner));
        foreach (var client in new[] { anna, ben })
        {
            var result = client.Received<GameCompleteMsg>().Single();
            Assert.Equal((client.Me!.Faction == winner, winner), (result.Win, result.WinFaction));
        }
    }

    [Fact]
    public void If_the_scores_are_equal_when_the_time_is_up_the_next_star_wins()
    {
        SetScoresAtTimeLimit(2, 2);
        world.Run(5);
        Assert.False(match.Game.End);
        match.Scheduler.Post(() => match.Rules.SetScore(1, 3));
        world.Run(0.2);
        Assert.Equal((true, 1), (match.Game.End, match.Winner));
    }

    /// <summary>Sets the scores and moves the match to its time limit.</summary>
    void SetScoresAtTimeLimit(int first, int second) => match.Scheduler.Post(() =>
    {
        match.Rules.SetScore(0, first);
        match.Rules.SetScore(1, second);
        match.Game.StartTime -= (long)(match.Game.Info.TimeLimit * 1000);
    });

    /// <summary>
    /// Enemies hit Ben in turn, and the last hit knocks him out. "himself" is damage that he causes himself, "long" a pause after which
    /// earlier hits no longer count.
    /// </summary>
    [Theory]
    [InlineData("anna mate", "mate")]
    [InlineData("mate anna", "anna")]
    [InlineData("anna mate anna", "anna")]
    [InlineData("anna mate himself", "mate")]
    [InlineData("anna long himself", null)]
    public void A_knockout_counts_for_the_last_enemy_who_hit(string hits, string? winner)
    {
        var toys = new Dictionary<string, CharacterEntity> { ["anna"] = Anna, ["himself"] = Ben, ["mate"] = Mate };
        var attackers = hits.Split(' ');
        foreach (var (index, attacker) in attackers.Index())
        {
            if (attacker == "long") world.Run(KnockoutSystem.KillCreditSeconds + 1);
            else match.Scheduler.Post(() => match.Damage.ApplyDamage(Ben, toys[attacker], index < attackers.Length - 1 ? 1 : 10000));
            world.Run(0.2);
        }
        Assert.Equal(0, Ben.Hp);
        foreach (var (name, toy) in toys)
            Assert.Equal(name == winner ? 1 : 0, match.Game.PlayerKillRecorder.GetGameData(toy)!.KillCount);
        Assert.Equal(winner == null ? 0 : 1, match.Game.FactionScoreRecorder.GetFactionScore(Anna.Faction));
    }

    [Fact]
    public void The_star_that_completes_the_score_wins_immediately_and_the_mvp_is_named()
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
        var results = new[] { anna, ben }.Select(client => client.Received<GameCompleteMsg>().Single()).ToList();
        Assert.Equal([Anna.Id], results[0].Mvp);
        // Anna is ranked first and Ben last.
        Assert.Equal([0, match.Game.Info.MaxPlayerCount - 1], results.Select(result => result.Rank));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void If_both_sides_reach_the_goal_in_the_same_moment_the_higher_score_wins(bool isAnnaBig)
    {
        const int Growth = 3000;
        var (big, small) = isAnnaBig ? (Anna, Ben) : (Ben, Anna);
        match.Scheduler.Post(() =>
        {
            foreach (var side in match.Game.Info.Factions) match.Rules.SetScore(side, match.Game.Info.FactionScoreInfo!.CompleteScore - 1);
            big.SetExp(Growth);
            match.Damage.ApplyDamage(Anna, Ben, 10000);
            match.Damage.ApplyDamage(Ben, Anna, 10000);
        });
        world.Run(0.2);
        Assert.Equal((true, small.Faction), (match.Game.End, match.Winner));
    }

    [Fact]
    public void A_win_earns_a_star_and_better_rewards_than_a_loss_which_costs_a_star_except_for_beginners()
    {
        var seat = match.Seats.FindPlayer(Anna)!;
        var player = seat.Session!.EditPlayer();
        foreach (var stars in (int[])[1, .. PlayerRankManager.Instance.RankScoreList, Const.PROTECT_RANK_STAR, Const.PROTECT_RANK_STAR + 1])
        {
            var isBeginner = stars <= Const.PROTECT_RANK_STAR;
            var (win, loss) = (EndMatch(true), EndMatch(false));
            Assert.Equal((1, stars + 1), (win.Reported, win.Stars));
            // Beginners keep their stars, so the result must not report a lost one.
            Assert.Equal(isBeginner ? (0, stars) : (-1, stars - 1), (loss.Reported, loss.Stars));
            Assert.True(win.Money > loss.Money && win.Medals > loss.Medals, $"{stars} stars: {win}, {loss}");
            Assert.True(win.Exp >= loss.Exp && loss.Exp > 0, $"{stars} stars: {win}, {loss}");

            (int Reported, int Stars, int Money, int Medals, int Exp) EndMatch(bool isWon)
            {
                player.PlayerItemSet(PlayerItemType.Medal, 0);
                player.PlayerItemSet(PlayerItemType.Score, stars);
                var result = new MatchResult(isWon, isWon ? Anna.Faction : Ben.Faction, [], 0);
                var awards = Awards.Give(match.Game, seat, seat.Session!, result).AwardDict;
                return (awards.GetValueOrDefault(PlayerItemType.Score), player.Score, awards.GetValueOrDefault(PlayerItemType.Money),
                    awards[PlayerItemType.Medal], awards[PlayerItemType.Exp]);
            }
        }
    }
}
