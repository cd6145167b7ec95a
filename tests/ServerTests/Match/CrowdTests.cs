/*
 * Ten clients walk at random for a minute over a simulated network that delays, loses and
 * sometimes blocks packets. Afterwards each client must know the same entities as the server's
 * match, and see the toys in it at nearly the same places.
 */
using System.Numerics;
using Base;

namespace ServerTests;

/// <summary>Many players at once on a very bad network.</summary>
public class CrowdTests
{
    [Fact]
    public void Ten_players_see_the_same_state_despite_packet_loss_and_outages()
    {
        using var world = new TestWorld();
        world.Network.SetConditions(delay: 40, jitter: 30, loss: 0.05);
        var clients = MatchClient.StartAll(Enumerable.Range(1, 10).Select(i => world.NewPlayer($"player{i}").LogIn()));
        // Eight players fill the first match, the others get one of their own.
        Assert.Equal([8, 2], clients.CountBy(client => client.Game.Id).Select(match => match.Value));
        clients[0].Player.Until(() => clients.All(client => client.Game.Started));

        var random = new Random(1);
        for (var second = 0; second < 60; second++)
        {
            foreach (var client in clients.Where(client => client.IsConnected))
            {
                if (random.Next(3) == 0) client.Stop();
                else client.Walk(Space.ToDirection(Space.Rotation(0, random.Next(360), 0)));
            }
            world.Run(1);
            // Set after the second has run, so it applies to the next ones: the network is down
            // during seconds 21 and 22, and from 41 to 50.
            world.Network.IsDown = second is 20 or 21 or >= 40 and < 50;
            // Clients that lost their connection return once, when the network has been up again
            // for two seconds.
            if (second != 52) continue;
            foreach (var client in clients.Where(client => !client.IsConnected)) client.Enter();
        }
        // Toys have to come to rest, because a moving one is ahead on the server by the network
        // delay.
        foreach (var client in clients) client.Stop();
        world.Run(2);

        foreach (var client in clients)
        {
            var match = world.Matches.Single(match => match.Game.Id == client.Game.Id);
            // The latest messages may still be on their way.
            client.Player.Until(() => match.Game.EntityDict.Keys.Order().SequenceEqual(client.Game.EntityDict.Keys.Order()));
            Assert.Equal(match.Game.EntityDict.Keys.Order(), client.Game.EntityDict.Keys.Order());
            foreach (var other in clients.Where(other => other.Game.Id == client.Game.Id))
                Assert.InRange(Vector3.Distance(client.Puppets[other.Me!.Id].Pos, other.ToyIn(match.Game).Pos), 0, 1);
        }
        Assert.All(world.Log, line => Assert.Contains("silent", line));
    }
}
