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
        Assert.Equal(0, anna.Do(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest { AwardDict = new() { [PlayerItemType.Score] = 60 } }));
        (style, _, foes) = Play(wins: false);
        Assert.Equal((GameStyle.Normal, RobotMind.BestRank), (style, foes));

        // She has lost, so they go easy on her once.
        (style, _, foes) = Play(wins: true);
        Assert.Equal(GameStyle.Compensate, style);
        Assert.InRange(foes, RobotMind.BestRank - 3, RobotMind.BestRank - 1);
        Assert.Equal(GameStyle.Normal, Play(wins: true).Style);

        (GameStyle Style, int Mates, int Foes) Play(bool wins)
        {
            var client = MatchClient.Start(anna);
            anna.Until(() => client.Game.Started);
            var match = world.Matches[^1];
            var seats = match.Seats;
            var me = seats.People.Single().Seat;
            var robots = seats.Players.Where(player => player.Session == null).ToLookup(player => player.Seat.Faction == me.Faction, player => player.Seat.Rank);
            match.Complete(wins ? me.Faction : 1 - me.Faction);
            anna.Until(() => client.Pushed.Any(push => push.Data is GameCompleteMsg));
            client.Leave();
            return (me.Style, robots[true].Distinct().Single(), robots[false].Distinct().Single());
        }
    }

    [Fact]
    public void Two_newcomers_side_by_side_get_the_help_of_both_from_the_mates_that_are_left()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (LobbyTests.Grown(world, "anna"), LobbyTests.Grown(world, "ben"));
        LobbyTests.TeamUp(anna, ben);
        LobbyTests.StartMatch(anna, ben);
        var (game, players) = (world.Matches[^1].Game, world.Matches[^1].Seats.Players);
        var side = players.Where(player => player.Session != null).Select(player => player.Seat.Faction).Distinct().Single();
        var help = game.Info.GetStyleInfo(GameStyle.First)!.RobotInfos[0].FactionInfos[0].RankAdd;
        Assert.All(players.Where(player => player.Session == null), robot => Assert.Equal(robot.Seat.Faction == side ? 1 + 2 * help : 1, robot.Seat.Rank));
    }
}
