/*
 * Sends absurd requests to the lobby from two players, then to a running match from a third. Ask
 * makes each request, hands it to the caller's way of sending, and lets the world step after every
 * few. In the end the log must hold nothing but notices, and each request must have been answered,
 * whatever the answer was.
 */
using Base;
using Common;

namespace NetTests;

/// <summary>Requests that are well formed and make no sense. SEED=7 before the command sends others.</summary>
public class RequestFuzzTests
{
    const int Rounds = 150;

    /// <summary>
    /// A class whose number leads to another class is left out, so each of these can be found again
    /// by its number.
    /// </summary>
    static readonly Type[] records =
    [
        .. from type in typeof(RequestData).Assembly.GetTypes()
           where type.IsSubclassOf(typeof(RequestData))
           where RecordClasses.ClassOf((int)RecordClasses.IdOf(type)) == type
           select type,
    ];

    /// <summary>
    /// The same seed gives the same choices, so a failure can be repeated.
    /// </summary>
    readonly Random random = new(int.TryParse(Environment.GetEnvironmentVariable("SEED"), out var seed) ? seed : 5);
    readonly Absurd absurd;
    /// <summary>
    /// Neither is reset between the two calls of Ask, so the second comparison covers the lobby's
    /// requests as well.
    /// </summary>
    int sent, answered;

    public RequestFuzzTests() => absurd = new Absurd(random);

    [Fact(Explicit = true)]
    public void Whatever_a_player_asks_the_server_does_not_stumble()
    {
        using var world = new TestWorld("anna");
        var players = new[] { world.Grown("anna"), world.NewPlayer("ben").LogIn() };
        Ask(world, world.LobbyRequests, [.. players.Select(player => player.Id)], perStep: 8, (number, request) =>
        {
            var player = players[random.Next(2)];
            player.Send(player.Handle, number, request, (_, _) => answered++);
        });

        var match = MatchClient.Start(world.NewPlayer("carl").LogIn());
        match.Player.Until(() => match.Game.Started);
        Ask(world, world.MatchRequests, [.. match.Game.EntityDict.Keys], perStep: 1, (number, request) =>
            match.Send(number, request, (_, _) => answered++));
    }

    void Ask(TestWorld world, IEnumerable<(int Number, Type Record)> kinds, int[] known, int perStep, Action<int, RequestData> send)
    {
        absurd.Known = known;
        for (var round = 0; round < Rounds; round++)
        {
            foreach (var (number, wanted) in kinds)
            {
                // One in eight carries a record drawn from all of them, which seldom fits its
                // number.
                var record = random.Next(8) == 0 ? records[random.Next(records.Length)] : wanted;
                var logged = world.Log.Count;
                var request = absurd.Make(record) as RequestData ?? new RequestData();
                // Making it may be complained of too, and isn't the server's doing.
                world.Log.RemoveRange(logged, world.Log.Count - logged);
                send(number, request);
                sent++;
                if (sent % perStep == 0) world.Step();
            }
        }
        // The last requests may still be on their way, and their answers are needed for the count
        // below.
        world.Run(2);
        // What players write to the makers of the game is only noted.
        var complaints = world.Log.Where(static line => !line.StartsWith($"{LogLevel.Notice}")).ToList();
        Assert.True(complaints.Count == 0, string.Join("\n", complaints));
        Assert.Equal(sent, answered);
    }
}
