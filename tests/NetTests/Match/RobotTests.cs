using Common;
using Server;

namespace NetTests;

/// <summary>How matches of robots go: long enough, and not decided before the end.</summary>
public class RobotTests(ITestOutputHelper output)
{
    [Fact(Explicit = true)]
    public void Twenty_matches_are_lively_and_open()
    {
        var (lengths, turned) = (new List<float>(), 0);
        for (var i = 0; i < 20; i++)
        {
            var (length, half, end) = Play(i);
            lengths.Add(length);
            if (Math.Sign(half) != Math.Sign(end)) turned++;
        }
        output.WriteLine($"{lengths.Min():F0} to {lengths.Max():F0} s, in the middle {lengths.Order().ElementAt(10):F0}; {turned} turned");
        Assert.InRange(lengths.Order().ElementAt(10), 150, 300);
        Assert.True(turned >= 4, $"Only {turned} were won by who was behind at half-time.");
    }

    static (float Length, int Half, int End) Play(int seed)
    {
        using var world = new TestWorld();
        world.Run(seed * 0.1);
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        var match = world.Matches[0];
        // A robot takes her place.
        var me = match.Seats.People.Single();
        (me.Mind, me.Character!.IsAI) = (match.Crew.NewMind(me), true);
        var leads = new List<int>();
        while (!match.Game.End)
        {
            world.Run(1);
            leads.Add(match.Game.FactionScoreRecorder.GetFactionScore(0) - match.Game.FactionScoreRecorder.GetFactionScore(1));
        }
        return (leads.Count, leads[leads.Count / 2], leads[^1]);
    }
}
