/*
 * Lets three random players fight over a slow, lossy network and then checks that each client's
 * record equals the server's. Fight plays up to 600 steps: Play sends a random request for each
 * connected client, the server's match is disturbed now and then, and clients drop out and come
 * back. Then all return, Rest brings the match to a standstill and Records compares. Fight returns
 * the differences, refused actions and log lines as text, so an empty list means success.
 */
using System.Numerics;
using Common;

namespace NetTests;

/// <summary>Fights, seen by several over bad networks.</summary>
public class FightTests
{
    /// <summary>The promise that guards everything: whatever has happened, all know the same.</summary>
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
    public void After_any_fight_all_records_are_equal(int mode, int seed, int matches)
    {
        // Seeds run on from the given one: seed 1 with 3 matches fights 1, 2 and 3.
        var differences = Enumerable.Range(seed, matches).SelectMany(seed => Fight(mode, seed)).ToList();
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <returns>What somebody knows otherwise.</returns>
    static List<string> Fight(int mode, int seed)
    {
        string[] names = ["player1", "player2", "player3"];
        using var world = new TestWorld(names);
        world.Network.SetConditions(delay: 40, jitter: 20, loss: 0.03);
        var clients = MatchClient.StartAll(names.Select(name => world.NewPlayer(name).LogIn().Grow()), mode);
        clients.ForEach(client => client.Choose());
        clients[0].Player.Until(() => clients.All(client => client.Game.Started));
        var match = world.Matches[0];
        var random = new Random(seed);
        match.Game.Info.HasBag = true;
        List<string> alone = [], faults = [];
        for (var i = 0; i < 600 && !match.Game.End; i++)
        {
            foreach (var client in clients.Where(client => client.IsConnected)) Play(client, match, random);
            if (random.Next(10) == 0) match.Scheduler.Post(() => Records.Disturb(match, random));
            world.Run(0.1);
            // A bubble closes round somebody a step after it has caught him.
            var before = alone;
            alone = [.. Records.Unpaired(match.Game)];
            // Only what is unpaired at two looks running is a fault; what has found its partner by
            // the next step is dropped.
            faults.AddRange(alone.Intersect(before));
            // At each step there is 1 chance in 100 that a client is told to leave, and 1 in 20
            // for each absent one to come back.
            if (random.Next(100) == 0) clients[random.Next(clients.Count)].Leave();
            foreach (var client in clients.Where(client => !client.IsConnected)) if (random.Next(20) == 0) client.Enter();
        }
        foreach (var client in clients.Where(client => !client.IsConnected)) client.Enter();
        Rest(world, match, clients);
        // What appears or vanishes in the last moment is no difference.
        for (var i = 0; i < 4 && Differences().Any(); i++) world.Run(0.3);
        // Differences compares anew at each call, so what the loop above has let heal isn't
        // reported.
        return [.. faults, .. Differences(), .. clients.SelectMany(client => client.Refused), .. world.Log];

        IEnumerable<string> Differences() =>
            from client in clients
            from difference in Records.Differences(match.Game, client)
            select $"Mode {mode}, match {seed}, client {client.Player.Id}: {difference}";
    }

    static void Play(MatchClient client, Server.Match match, Random random)
    {
        var look = Base.Space.Rotation(0, random.Next(360), 0);
        var press = new AttackBtnRequest { Pos = client.Own.Pos, Rot = look };
        var ahead = Base.Space.ToDirection(look);
        // Of 16 draws, 3 walk, 1 stops, 3 press and 3 release the attack, 1 each throws, switches
        // weapons, aims and uses the bag, and the last 2 try a skill.
        switch (random.Next(16))
        {
            case < 3: client.Walk(ahead); break;
            case 3: client.Stop(); break;
            case < 7: client.Send(ReqType.GAME_BTN_ATTACK_DOWN, press); break;
            case < 10: client.Send(ReqType.GAME_BTN_ATTACK_UP, press); break;
            case 10: client.Send(ReqType.GAME_BTN_THROW_UP, press); break;
            case 11: client.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData()); break;
            case 12:
                client.Send(ReqType.GAME_BTN_AIM_ATTACK_UP, new AimAttackBtnRequest { TargetPos = client.Own.Pos + 6 * ahead });
                break;
            case 13:
                var use = random.Next(4) == 0 ? ReqType.GAME_BAG_DROP : ReqType.GAME_BAG_CLICK;
                client.Send(use, new IntRequest { Val = random.Next(3) });
                break;
            default:
                client.Send(ReqType.GAME_BTN_SKILL_UP, new SkillBtnRequest { Pos = client.Own.Pos, Rot = look, Index = random.Next(2) });
                break;
        }
    }

    /// <summary>Lets everybody stand until nothing is under way any more.</summary>
    static void Rest(TestWorld world, Server.Match match, List<MatchClient> clients)
    {
        Records.Rest(match);
        foreach (var client in clients)
        {
            client.Stop();
            // A press may still be on its way.
            client.Send(ReqType.GAME_BTN_ATTACK_UP, new AttackBtnRequest { Rot = Quaternion.Identity, Canceled = true });
        }
        // Runs at least 3 times, because the match may look quiet while the stops and cancelled
        // presses are still on their way, and gives up after 60.
        for (var i = 0; i < 60 && (i < 3 || !Records.IsQuiet(match)); i++) world.Run(1);
        Assert.True(Records.IsQuiet(match), $"Never ends: {string.Join(", ", Records.Unrest(match))}");
        // Gives the clients time to hear the last pushes before they are compared.
        world.Run(1);
    }
}
