using Client;
using Engine;
using Server;

namespace MatchTests;

/// <summary>Random fights in the full client, compared with the server afterwards.</summary>
public class RandomFightTests
{
    [Theory]
    [InlineData(1, 1)]
    [InlineData(200, 12, Explicit = true)]
    public void After_a_random_fight_the_client_has_the_same_state_as_the_server(int seed, int matches)
    {
        var differences = Enumerable.Range(seed, matches).SelectMany(Fight).ToList();
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <returns>The differences between the client and the server.</returns>
    static List<string> Fight(int seed)
    {
        using var game = new RunningGame(robots: RobotBehaviour.Fight);
        game.LogIn();
        game.Network.SetConditions(delay: 30, jitter: 15, loss: 0.02);
        game.Play(10);
        var (match, random) = (game.Match, new Random(seed));
        Key[] keys = [Key.W, Key.A, Key.S, Key.D, Key.I, Key.J, Key.K, Key.U, Key.H];
        var hasOutage = random.Next(2) == 0;
        for (var i = 0; i < 600 && !match.Game.End; i++)
        {
            RunningGame.Press(keys[random.Next(keys.Length)], random.Next(2) == 0);
            if (random.Next(10) == 0) match.Scheduler.Post(() => MatchComparison.Disturb(match, random));
            game.Run(0.1);
            game.Network.IsDown = hasOutage && i is > 200 and < 330;
        }
        foreach (var key in keys) RunningGame.Press(key, false);
        // Robots put down whatever they hold up before they rest.
        match.Robots.Behaviour = RobotBehaviour.Stroll;
        game.Run(2);
        match.Robots.Behaviour = RobotBehaviour.Rest;
        game.Run(0.5);
        MatchComparison.StopAll(match);
        game.Until(() => match.Game.End || MatchComparison.IsSettled(match) && MeManager.MainGame is { Applyed: true }, "A quiet match");
        game.Run(2);
        if (match.Game.End) return [];
        // Objects that appeared or vanished at the last moment need a little longer to reach the client.
        for (var i = 0; i < 4 && Differences().Count > 0; i++) game.Run(0.3);
        return [.. Differences().Concat(game.Errors).Select(difference => $"Match {seed}: {difference}")];

        List<string> Differences() => MatchComparison.Differences(match.Game, MeManager.MainGame!, toy => toy.GameObject!.Obj.Position);
    }
}
