using Common;
using Server;

namespace NetTests;

/// <summary>How hard matches are made for their people.</summary>
public class StyleTests
{
    [Fact]
    public void A_newcomer_gets_strong_mates_and_later_robots_play_as_well_as_the_player_does()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewPlayer("anna").LogIn();
        var (style, mates, foes) = Play(wins: true);
        Assert.Equal((GameStyle.First, 1), (style, foes));
        Assert.True(mates > 3, $"Her mates have rank {mates}.");

        // What she has done so far counts after a restart, too.
        world.KillServer();
        anna.LogIn();
        Assert.InRange(Play(wins: true).Style, GameStyle.Second, GameStyle.Third);
        for (var i = 0; i < 3; i++) Play(wins: true);
        Assert.Equal(0, anna.Award(PlayerItemType.Score, 60));
        (style, _, foes) = Play(wins: false);
        Assert.Equal((GameStyle.Normal, RobotBrain.MaxRank), (style, foes));

        // She has lost, so they go easy on her once.
        (style, _, foes) = Play(wins: true);
        Assert.Equal(GameStyle.Compensate, style);
        Assert.InRange(foes, RobotBrain.MaxRank - 3, RobotBrain.MaxRank - 1);
        Assert.Equal(GameStyle.Normal, Play(wins: true).Style);

        (GameStyle Style, int Mates, int Foes) Play(bool wins)
        {
            var client = MatchClient.Start(anna);
            anna.Until(() => client.Game.Started);
            var match = world.Matches[^1];
            var seats = match.Seats;
            var me = seats.People.Single().Info;
            match.Complete(wins ? me.Faction : 1 - me.Faction);
            anna.Until(() => client.Told<GameCompleteMsg>().Any());
            client.Leave();
            return (me.Style, RankOf(me.Faction), RankOf(1 - me.Faction));

            int RankOf(int side)
            {
                var robots = seats.Players.Where(player => player.Session == null && player.Info.Faction == side);
                return robots.Select(robot => robot.Info.Rank).Distinct().Single();
            }
        }
    }

    [Fact]
    public void Two_newcomers_side_by_side_get_the_help_of_both_from_the_mates_that_are_left()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.Grown("anna"), world.Grown("ben"));
        anna.TeamUp(ben);
        anna.StartMatch(ben);
        var match = world.Matches[^1];
        var side = match.Seats.People.Select(player => player.Info.Faction).Distinct().Single();
        var help = match.Game.Info.GetStyleInfo(GameStyle.First)!.RobotInfos[0].FactionInfos[0].RankAdd;
        var robots = match.Seats.Players.Where(player => player.Session == null);
        Assert.All(robots, robot => Assert.Equal(robot.Info.Faction == side ? 1 + 2 * help : 1, robot.Info.Rank));
    }

    /// <summary>At the toy box friends have a rank of their own, on top of which newcomers bring their help.</summary>
    [Theory]
    [InlineData(14, 0, GameStyle.Normal, GameStyle.Normal, 4)]
    [InlineData(14, 0, GameStyle.Normal, GameStyle.First, RobotBrain.MaxRank)]
    [InlineData(14, 0, GameStyle.First, GameStyle.Normal, RobotBrain.MaxRank)]
    [InlineData(10, 1, GameStyle.Normal, GameStyle.First, 5)]
    [InlineData(10, 1, GameStyle.First, GameStyle.Normal, 5)]
    public void Robots_play_alike_whoever_of_the_people_sits_first(int mode, int side, GameStyle first, GameStyle second, int rank)
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.Grown("anna"), world.Grown("ben"));
        anna.TeamUp(ben);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest { GameClassId = mode, Faction = -1 }));
        anna.CallMatch(ben);
        var seats = world.Matches[^1].Seats;
        foreach (var (person, style) in seats.People.Zip([first, second])) (person.Info.Rank, person.Info.Style) = (6, style);
        Assert.Equal(rank, MatchDifficulty.RobotRankFor(seats.Reserve(new GamePlayerInfo(), session: null, side)));
    }
}
