/*
 * Checks how the style of a match, which depends on a player's history, decides the ranks of the
 * robots on both sides. The first test plays a series of matches, each building on the results
 * before it, so their order matters. The other two use a team of two people and look at how their
 * styles combine.
 */
using Common;
using Server;

namespace ServerTests;

/// <summary>How difficult matches are for human players.</summary>
public class DifficultyTests
{
    [Fact]
    public void Newcomers_get_strong_teammates_and_later_robots_play_at_the_level_of_the_player()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewPlayer("anna").LogIn();
        var (style, mates, foes) = PlayMatch(wins: true);
        Assert.Equal((GameStyle.First, 1), (style, foes));
        Assert.True(mates > 3, $"The teammates have rank {mates}.");

        // Her earlier matches still count after a server restart.
        world.KillServer();
        anna.LogIn();
        Assert.InRange(PlayMatch(wins: true).Style, GameStyle.Second, GameStyle.Third);
        for (var i = 0; i < 3; i++) PlayMatch(wins: true);
        // The wins and the added score take her out of the beginner styles, so the next match is a
        // normal one against robots of the highest rank.
        Assert.Equal(0, anna.Award(PlayerItemType.Score, 60));
        (style, _, foes) = PlayMatch(wins: false);
        Assert.Equal((GameStyle.Normal, RobotBrain.MaxRank), (style, foes));

        // After a defeat, the robots go easy on her once.
        (style, _, foes) = PlayMatch(wins: true);
        Assert.Equal(GameStyle.Compensate, style);
        // One to three ranks below the maximum. The match after it is normal again, although she
        // has won only once since the defeat.
        Assert.InRange(foes, RobotBrain.MaxRank - 3, RobotBrain.MaxRank - 1);
        Assert.Equal(GameStyle.Normal, PlayMatch(wins: true).Style);

        (GameStyle Style, int Mates, int Foes) PlayMatch(bool wins)
        {
            var client = MatchClient.Start(anna);
            anna.Until(() => client.Game.Started);
            var match = world.Matches[^1];
            var seats = match.Seats;
            var me = seats.People.Single().Info;
            // The server ends the match at once with the chosen winner. The factions are 0 and 1,
            // so 1 - Faction is the other side.
            match.Complete(wins ? me.Faction : 1 - me.Faction);
            anna.Until(() => client.Received<GameCompleteMsg>().Any());
            client.Disconnect();
            return (me.Style, RankOf(me.Faction), RankOf(1 - me.Faction));

            int RankOf(int side)
            {
                // Seats without a session belong to robots. Single also fails if the robots of a
                // side have different ranks.
                var robots = seats.Players.Where(player => player.Session == null && player.Info.Faction == side);
                return robots.Select(robot => robot.Info.Rank).Distinct().Single();
            }
        }
    }

    [Fact]
    public void Teammates_of_two_newcomers_get_the_rank_bonus_of_both()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        anna.TeamUp(ben);
        anna.StartMatch(ben);
        var match = world.Matches[^1];
        var side = match.Seats.People.Select(player => player.Info.Faction).Distinct().Single();
        var bonus = match.Game.Info.GetStyleInfo(GameStyle.First)!.RobotInfos[0].FactionInfos[0].RankAdd;
        var robots = match.Seats.Players.Where(player => player.Session == null);
        // Each newcomer adds the bonus to the base rank of 1: a bonus of 3 would give teammates 1
        // + 2 × 3 = 7, while opponents stay at 1.
        Assert.All(robots, robot => Assert.Equal(robot.Info.Faction == side ? 1 + 2 * bonus : 1, robot.Info.Rank));
    }

    /// <summary>In Tidy-Up Time, teammates have a fixed rank, to which the bonus for newcomers is added.</summary>
    [Theory]
    [InlineData(14, 0, GameStyle.Normal, GameStyle.Normal, 4)]
    [InlineData(14, 0, GameStyle.Normal, GameStyle.First, RobotBrain.MaxRank)]
    [InlineData(14, 0, GameStyle.First, GameStyle.Normal, RobotBrain.MaxRank)]
    [InlineData(10, 1, GameStyle.Normal, GameStyle.First, 5)]
    [InlineData(10, 1, GameStyle.First, GameStyle.Normal, 5)]
    public void Robot_ranks_do_not_depend_on_the_order_of_the_players(int mode, int side, GameStyle first, GameStyle second, int rank)
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        anna.TeamUp(ben);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest { GameClassId = mode, Faction = -1 }));
        anna.CreateMatch(ben);
        var seats = world.Matches[^1].Seats;
        // Both people get the same rank, so only the order of their styles differs between the
        // mirrored cases, which must give the same result.
        foreach (var (person, style) in seats.People.Zip([first, second])) (person.Info.Rank, person.Info.Style) = (6, style);
        // Reserving a seat without a session adds a robot on the given side, whose rank is then
        // calculated.
        Assert.Equal(rank, MatchDifficulty.GetRobotRank(seats.Reserve(new GamePlayerInfo(), session: null, side)));
    }
}
