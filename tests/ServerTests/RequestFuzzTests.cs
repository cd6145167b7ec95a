/*
 * Sends randomly filled requests to the lobby and then to a running match, and expects a reply to
 * each one and no problems in the log. `SendAll` does the work for both: it picks a record type,
 * lets the `FuzzSerializer` fill it and passes it to the given `send` action. The fuzzer shares
 * its random generator with the test, so one seed determines the choices of both.
 */
using Base;
using Common;

namespace ServerTests;

/// <summary>Well-formed requests that make no sense. Set the environment variable SEED to send other ones.</summary>
public class RequestFuzzTests
{
    const int Rounds = 150;

    /// <summary>
    /// Keeps only the request types whose id leads back to the same class.
    /// </summary>
    static readonly Type[] recordTypes =
    [
        .. from type in typeof(RequestData).Assembly.GetTypes()
           where type.IsSubclassOf(typeof(RequestData))
           where RecordClasses.GetClass((int)RecordClasses.GetId(type)) == type
           select type,
    ];

    /// <summary>
    /// Falls back to seed 5 if SEED is missing or isn't a number.
    /// </summary>
    readonly Random random = new(int.TryParse(Environment.GetEnvironmentVariable("SEED"), out var seed) ? seed : 5);
    readonly FuzzSerializer fuzzer;
    /// <summary>
    /// Both counters run on through the lobby and match phases, so the check at the end of
    /// `SendAll` covers all requests so far.
    /// </summary>
    int sent, answered;

    public RequestFuzzTests() => fuzzer = new FuzzSerializer(random);

    [Fact(Explicit = true)]
    public void Nonsensical_requests_cause_no_errors_on_the_server()
    {
        using var world = new TestWorld("anna");
        var players = new[] { world.NewVeteran("anna"), world.NewPlayer("ben").LogIn() };
        SendAll(world, world.LobbyRequests, [.. players.Select(player => player.Id)], perStep: 8, (number, request) =>
        {
            var player = players[random.Next(2)];
            player.Send(player.Handle, number, request, (_, _) => answered++);
        });

        var match = MatchClient.Start(world.NewPlayer("carl").LogIn());
        match.Player.Until(() => match.Game.Started);
        // The ids are copied once, when the match has started. Entities that disappear later stay
        // in the list, so requests may also name those.
        SendAll(world, world.MatchRequests, [.. match.Game.EntityDict.Keys], perStep: 1, (number, request) =>
            match.Send(number, request, (_, _) => answered++));
    }

    void SendAll(TestWorld world, IEnumerable<(int Number, Type Record)> types, int[] knownIds, int perStep, Action<int, RequestData> send)
    {
        fuzzer.KnownIds = knownIds;
        for (var round = 0; round < Rounds; round++)
        {
            foreach (var (number, expectedType) in types)
            {
                // About one request in eight carries a record of a random type, which may not fit
                // its number.
                var type = random.Next(8) == 0 ? recordTypes[random.Next(recordTypes.Length)] : expectedType;
                var logged = world.Log.Count;
                var request = fuzzer.Create(type) as RequestData ?? new RequestData();
                // Creating the request may log warnings too, but those aren't the server's fault.
                world.Log.RemoveRange(logged, world.Log.Count - logged);
                send(number, request);
                sent++;
                // With `perStep` 8, the world advances after the 8th, 16th and 24th request, so
                // several requests arrive together.
                if (sent % perStep == 0) world.Step();
            }
        }
        // Gives the last requests time to be answered before the counts are compared.
        world.Run(2);
        // Feedback from players is logged as a notice, not as a problem.
        var problems = world.Log.Where(static line => !line.StartsWith($"{LogLevel.Notice}")).ToList();
        Assert.True(problems.Count == 0, string.Join("\n", problems));
        Assert.Equal(sent, answered);
    }
}
