/*
 * Runs the full client and nine lightweight ones against one server over a bad network, and checks
 * that the full client ends up with the server's state. Everybody walks about while packets are
 * lost and the network fails twice. Afterwards all stop, and the entity ids and character
 * positions of both sides are compared.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;

namespace MatchTests;

/// <summary>A full client in a match with lightweight ones.</summary>
public class ClientSyncTests
{
    [Fact]
    public void Clients_stay_in_sync_through_packet_loss_and_outages()
    {
        using var game = new RunningGame();
        game.LogIn();
        var others = Enumerable.Range(1, 9).Select(i => game.NewPlayer($"player{i}").LogIn()).ToList();
        game.Network.SetConditions(delay: 40, jitter: 30, loss: 0.05);
        OperStartGame.DoOperation(10, 0, 0);
        var clients = others.Select(player => MatchClient.Start(player)).ToList();
        game.Until(() => Scenes.Find<GameUI>() != null, "The match");
        var together = clients.Where(client => client.Game.Id == MeManager.MainGame!.Id).ToList();
        Assert.Equal(7, together.Count);

        // The fixed seed makes the walkers take the same random choices in each run.
        var random = new Random(5);
        for (var second = 0; second < 36; second++)
        {
            foreach (var client in clients.Where(client => client.IsConnected))
            {
                if (random.Next(3) == 0) client.Stop();
                else client.Walk(Space.ToDirection(Space.Rotation(0, random.Next(360), 0)));
            }
            RunningGame.Press(Key.W, second % 4 < 2);
            RunningGame.Press(Key.D, second % 6 < 3);
            // Set after the second has run, so it applies to the next one: the first outage lasts
            // two seconds, the other ten.
            game.Run(1);
            // The second outage is long enough to disconnect everybody.
            game.Network.IsDown = second is 8 or 9 or >= 16 and < 26;
        }
        RunningGame.Press(Key.W, false);
        RunningGame.Press(Key.D, false);
        foreach (var client in clients.Where(client => client.IsConnected)) client.Stop();
        // Gives the last movements time to arrive, as positions may differ by no more than 1
        // below.
        game.Run(3);

        var match = game.Server.Matches.Running.Single(match => match.Game.Id == MeManager.MainGame!.Id);
        // The last messages may still be in transit.
        game.Until(() => Ids(match.Game).SequenceEqual(Ids(MeManager.MainGame!)), "All entities of the server");
        foreach (var character in match.Game.GetEntities<CharacterEntity>())
            Assert.InRange(Vector3.Distance(GameObjectManager.Instance!.GetObject(character.Id)!.Obj.Position, character.Pos), 0, 1);

        static IEnumerable<int> Ids(Game game) => game.EntityDict.Keys.Order();
    }
}
