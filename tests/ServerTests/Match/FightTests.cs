/*
 * Lets three players act at random on a network with delay and loss, then checks that the server
 * and the clients agree. Fight plays one match per seed: ActRandomly picks the input of each
 * connected client, Disturb interferes on the server, and clients drop out and return. Settle then
 * stops everything, because the states can be compared only when nothing is on its way. Fight
 * returns descriptions of problems, and an empty list means success.
 */
using System.Numerics;
using Common;

namespace ServerTests;

/// <summary>Fights between several players on bad networks.</summary>
public class FightTests
{
    /// <summary>The most important guarantee: whatever happens, the server and all clients end up with the same state.</summary>
    [Theory]
    [InlineData(10, 1, 3)]
    [InlineData(10, 1000, 10, Explicit = true)]
    [InlineData(12, 1, 1)]
    [InlineData(13, 1, 1)]
    [InlineData(14, 1, 1)]
    [InlineData(15, 1, 1)]
    [InlineData(16, 1, 1)]
    [InlineData(17, 1, 1)]
    [InlineData(18, 1, 1)]
    public void After_any_fight_server_and_clients_have_the_same_state(int mode, int seed, int matches)
    {
        // Each seed is one match, so seed 1 with 3 matches plays seeds 1, 2 and 3. ToList plays
        // them all before the check, so one failure doesn't hide the others.
        var differences = Enumerable.Range(seed, matches).SelectMany(seed => Fight(mode, seed)).ToList();
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <returns>Differences between the server and its clients, and other problems.</returns>
    static List<string> Fight(int mode, int seed)
    {
        string[] names = ["player1", "player2", "player3"];
        using var world = new TestWorld(names);
        world.Network.SetConditions(delay: 40, jitter: 20, loss: 0.03);
        var clients = MatchClient.StartAll(names.Select(name => world.NewPlayer(name).LogIn().UnlockModes()), mode);
        clients.ForEach(client => client.ConfirmToy());
        clients[0].Player.Until(() => clients.All(client => client.Game.Started));
        var match = world.Matches[0];
        // The seed determines the random inputs, disturbances and disconnections, so the same
        // choices can be played again after a failure.
        var random = new Random(seed);
        match.Game.ChangeInfo(info => info.HasBag = true);
        List<string> unpaired = [], problems = [];
        // At 0.1 per round a fight lasts 60 at most.
        for (var i = 0; i < 600 && !match.Game.End; i++)
        {
            foreach (var client in clients.Where(client => client.IsConnected)) ActRandomly(client, match, random);
            if (random.Next(10) == 0) match.Scheduler.Post(() => MatchComparison.Disturb(match, random));
            world.Run(0.1);
            // A bubble closes one step after it has caught a toy, so only actions that stay unpaired are problems.
            var before = unpaired;
            unpaired = [.. MatchComparison.FindUnpairedActions(match.Game)];
            problems.AddRange(unpaired.Intersect(before));
            if (random.Next(100) == 0) clients[random.Next(clients.Count)].Disconnect();
            // With a chance of 1 in 20 per round, a client stays away for about 20 rounds on
            // average and has to catch up when it returns.
            foreach (var client in clients.Where(client => !client.IsConnected)) if (random.Next(20) == 0) client.Enter();
        }
        foreach (var client in clients.Where(client => !client.IsConnected)) client.Enter();
        Settle(world, match, clients);
        // Entities that have just appeared or vanished don't count as differences.
        for (var i = 0; i < 4 && Differences().Any(); i++) world.Run(0.3);
        // Differences is a lazy query, so this call compares again after the last wait instead of
        // repeating an earlier result.
        return [.. problems, .. Differences(), .. clients.SelectMany(client => client.RefusedActions), .. world.Log];

        IEnumerable<string> Differences() =>
            from client in clients
            from difference in MatchComparison.Differences(match.Game, client)
            select $"Mode {mode}, match {seed}, client {client.Player.Id}: {difference}";
    }

    /// <summary>
    /// Of 16 equally likely numbers, 3 walk, 1 stops, 6 press or release the attack button, 2 use a
    /// skill and the remaining four actions get 1 each. For example, 5 presses the attack button
    /// and 14 uses a skill.
    /// </summary>
    static void ActRandomly(MatchClient client, Server.Match match, Random random)
    {
        var rotation = Base.Space.Rotation(0, random.Next(360), 0);
        var press = new AttackBtnRequest { Pos = client.OwnPuppet.Pos, Rot = rotation };
        var direction = Base.Space.ToDirection(rotation);
        switch (random.Next(16))
        {
            case < 3: client.Walk(direction); break;
            case 3: client.Stop(); break;
            case < 7: client.Send(ReqType.GAME_BTN_ATTACK_DOWN, press); break;
            case < 10: client.Send(ReqType.GAME_BTN_ATTACK_UP, press); break;
            case 10: client.Send(ReqType.GAME_BTN_THROW_UP, press); break;
            case 11: client.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData()); break;
            case 12:
                client.Send(ReqType.GAME_BTN_AIM_ATTACK_UP, new AimAttackBtnRequest { TargetPos = client.OwnPuppet.Pos + 6 * direction });
                break;
            case 13:
                var request = random.Next(4) == 0 ? ReqType.GAME_BAG_DROP : ReqType.GAME_BAG_CLICK;
                client.Send(request, new IntRequest { Val = random.Next(3) });
                break;
            default:
                client.Send(ReqType.GAME_BTN_SKILL_UP,
                    new SkillBtnRequest { Pos = client.OwnPuppet.Pos, Rot = rotation, Index = random.Next(2) });
                break;
        }
    }

    /// <summary>Stops all toys and waits until nothing is running any more.</summary>
    static void Settle(TestWorld world, Server.Match match, List<MatchClient> clients)
    {
        MatchComparison.StopAll(match);
        foreach (var client in clients)
        {
            client.Stop();
            // A button press may still be on its way to the server.
            client.Send(ReqType.GAME_BTN_ATTACK_UP, new AttackBtnRequest { Rot = Quaternion.Identity, Canceled = true });
        }
        // Waits at least three rounds, even if the match looks settled at once, because inputs
        // sent earlier may still arrive and start something. After 60 rounds it gives up, and the
        // check below names what is still running.
        for (var i = 0; i < 60 && (i < 3 || !MatchComparison.IsSettled(match)); i++) world.Run(1);
        Assert.True(MatchComparison.IsSettled(match), $"Still running: {string.Join(", ", MatchComparison.FindUnsettled(match))}");
        // The clients need time to receive the last changes from the server.
        world.Run(1);
    }
}
