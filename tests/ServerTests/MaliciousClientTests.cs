/*
 * Runs a server, eight well-behaved players and one fuzzing client in a single process and checks
 * that the eight are still served. The server steps on its own thread, Play drives the eight on
 * the test thread, and Attack runs as a task. The flag isAttackerPlaying holds the others back
 * until the attacker is in a match, and isOver ends both the server loop and the attack. Errors
 * are gathered from the log and step times from the server thread, and Play judges both once that
 * thread has ended.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using Base;
using Common;
using KeelNetExt;
using Server;

namespace ServerTests;

/// <summary>
/// A malicious client sends arbitrary requests as fast as the server allows while eight others play. All use real sockets.
/// </summary>
public sealed class MaliciousClientTests : IDisposable
{
    const double StepSeconds = 1.0 / PracticeServer.StepsPerSecond;

    /// <summary>The first steps aren't measured, because code is slower when it runs for the first time.</summary>
    const int WarmUpSteps = 3 * PracticeServer.StepsPerSecond;

    /// <summary>
    /// Has to stay above the pictures field, because static initializers run in textual order and
    /// that one reads this path.
    /// </summary>
    static readonly string pictureFolder = Path.Combine(ContentFolder.Root, "tests", "ClientTests", "PlayerData", "server", "pictures");

    /// <summary>A drawing and a photo.</summary>
    static readonly byte[][] pictures = [.. Directory.GetFiles(pictureFolder).Select(File.ReadAllBytes)];

    /// <summary>Requests that would take the attacker out of the match.</summary>
    static readonly int[] leavingRequests =
        [ReqType.PLAYER_START_GAME, ReqType.PLAYER_RESUME_GAME, ReqType.PLAYER_EXIT_GAME, ReqType.PLAYER_EXIT_OBSERVE_GAME];

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly ConcurrentQueue<string> errors = new();
    readonly Log log = new(null);
    /// <summary>
    /// Only the server thread adds to this list, and it has no lock. Play reads just the count
    /// while the server runs, and the values after joining the thread.
    /// </summary>
    readonly List<double> stepMilliseconds = [];
    /// <summary>
    /// Concurrent because NewPlayer is called from both the test thread and the attacker's task.
    /// </summary>
    readonly ConcurrentBag<Runner> runners = [];
    readonly Thread serverThread;
    readonly PracticeServer server;
    /// <summary>
    /// Volatile because each flag is set on one thread and polled on another.
    /// </summary>
    volatile bool isAttackerPlaying, isOver;

    public MaliciousClientTests()
    {
        log.MessageLogged += (level, line) => { if (level == LogLevel.Error) errors.Enqueue(line); };
        Host.Current = new Host { Log = log };
        server = new PracticeServer(new ServerOptions { DataFolder = folder.FullName, Port = 0, Log = log });
        // Only the work is timed, not the pacer's sleep, so the numbers show how long a step
        // really takes.
        serverThread = new Thread(() => RunLoop(() =>
        {
            var start = Stopwatch.GetTimestamp();
            server.Step();
            stepMilliseconds.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }));
        serverThread.Start();
    }

    public void Dispose()
    {
        // After a failure, the server is still running.
        isOver = true;
        // The thread has to end before the server is disposed, or a step could run on a disposed
        // server. After a successful test it has already been joined, and this returns at once.
        serverThread.Join();
        foreach (var runner in runners) runner.Dispose();
        server.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Eight_players_can_play_on_whatever_a_ninth_client_sends() => Play(seconds: 4);

    [Fact(Explicit = true)]
    public void Eight_players_can_play_on_for_a_minute() => Play(seconds: 60);

    void Play(int seconds)
    {
        List<TestPlayer> players = [];
        // The list is still empty here, but the lambda reads it on each call and so sees players
        // added later. All eight share this step, so waiting for one of them keeps the others
        // updated too.
        var step = CreatePacer(() => players.ForEach(player => player.Update()));
        for (var i = 1; i <= 8; i++) players.Add(NewPlayer($"player{i}", step));
        foreach (var player in players) player.LogIn();
        // A task, because an exception on a plain thread would end the whole test program.
        var attacker = Task.Factory.StartNew(Attack, TaskCreationOptions.LongRunning);
        // The attacker enters first, and seven of the players join the same match.
        players[0].Until(() => isAttackerPlaying);
        var clients = players.ConvertAll(player => MatchClient.Start(player));
        players[0].Until(() => clients.TrueForAll(client => client.Game.Started));
        // Counted from the current step, so the steps during login and match start are skipped as
        // well as the warm-up.
        var firstStep = stepMilliseconds.Count + WarmUpSteps;
        var random = new Random(1);
        var maxLatency = 0.0;
        var start = Stopwatch.GetTimestamp();
        for (var round = 0; Stopwatch.GetElapsedTime(start).TotalSeconds < seconds; round++)
        {
            var client = clients[round % clients.Count];
            // The new client replaces the old one in the list, so later rounds use it too. Each
            // round serves one client, so each gets its turn every eighth step.
            if (client.Game.End || !client.IsConnected) client = clients[round % clients.Count] = StartNextMatch(client);
            var dir = Space.ToDirection(Space.Rotation(0, random.Next(360), 0));
            var sentAt = Stopwatch.GetTimestamp();
            // The time includes the wait until the client handles the reply. It is only reported,
            // never asserted.
            client.Send(ReqType.GAME_TURN, new TurnRequest { Dir = dir }, (_, _) =>
                maxLatency = Math.Max(maxLatency, Stopwatch.GetElapsedTime(sentAt).TotalMilliseconds));
            client.Send(ReqType.GAME_BTN_ATTACK_DOWN, new AttackBtnRequest { Rot = Quaternion.Identity });
            step();
        }
        // The attack is still going on here, so saving and loading have to work under load. The
        // name contains the player's id, which keeps the eight pictures apart.
        foreach (var player in players)
        {
            var name = PictureName.Create(1, "0.1", player.Id, ImageType.Photo, DateTimeOffset.UnixEpoch);
            Assert.Equal(0, player.Do(ReqType.PICTURE_SAVE, new PictureSaveRequest { Name = name, File = pictures[0] }));
            Assert.Equal(pictures[0], player.Get<PictureResponse>(ReqType.PICTURE_LOAD, new StringRequest { Val = name }).File);
        }
        // The order matters: the flag ends the loops, Result waits for the attacker and rethrows
        // its exception, and Join makes the list of step times safe to read.
        isOver = true;
        var sent = attacker.Result;
        serverThread.Join();

        var sorted = stepMilliseconds.Skip(firstStep).Order().ToList();
        // With 120 values, 120 / 1000 is 0 and the index ^1 picks the maximum. With 1,700 values
        // it is ^2, the second largest.
        var (median, p999) = (sorted[sorted.Count / 2], sorted[^(1 + sorted.Count / 1000)]);
        TestContext.Current.TestOutputHelper?.WriteLine($"""
            {sent} nonsensical requests in {seconds} s. The others waited at most {maxLatency:0} ms for a reply.
            Server steps: median {median:0.0} ms, 99.9th percentile {p999:0.0} ms, maximum {sorted[^1]:0.0} ms,
            {stepMilliseconds.Max():0} ms including the warm-up.
            """);
        // Proves that there was an attack at all: a run of 4 seconds needs at least 200 requests.
        Assert.InRange(sent, seconds * 50, int.MaxValue);
        Assert.DoesNotContain(players, player => player.HasLostConnection);
        Assert.Empty(errors);
    }

    /// <summary>Leaves a match that is over and starts the next one.</summary>
    static MatchClient StartNextMatch(MatchClient client)
    {
        client.Close();
        client.Player.Do(ReqType.PLAYER_EXIT_GAME);
        return MatchClient.Start(client.Player);
    }

    /// <returns>The number of requests sent.</returns>
    int Attack()
    {
        // This log lacks the handler from the constructor, so what is logged through this host
        // doesn't count as a server error.
        Host.Current = new Host { Log = new Log(null) };
        var random = new Random(2);
        var fuzzer = new FuzzSerializer(random);
        var sent = 0;
        // Declared before it is assigned because the step lambda captures it. The step must not
        // run before NewPlayer has returned.
        TestPlayer player = null!;
        player = NewPlayer("spoiler", () =>
        {
            Thread.Sleep(3);
            player.Update();
        });
        player.LogIn();
        var match = MatchClient.Start(player);
        isAttackerPlaying = true;
        fuzzer.KnownIds = [player.Id, player.Id - 1, .. match.Game.EntityDict.Keys];
        var matchRequests = server.Matches.Requests.RequestTypes.ToArray();
        var lobbyRequests = server.Lobby.Requests.RequestTypes.Where(type => !leavingRequests.Contains(type.Number)).ToArray();
        while (!isOver)
        {
            if (!match.IsConnected) match = StartNextMatch(match);
            // Only 2 × 2 × 1,000 = 4,000 names are possible, so a load can hit an earlier save.
            // Half of the names carry the id just below the attacker's own.
            var name = $"remote_1_0v1_{player.Id - random.Next(2)}_{random.Next(2)}_{260802000000 + random.Next(1000)}.png";
            // The values 4 and 5 both reach the default case, so a third of these requests are
            // random lobby requests.
            var (number, request) = random.Next(6) switch
            {
                0 => (ReqType.PICTURE_SAVE, new PictureSaveRequest { Name = name, File = CreateDamagedFile() }),
                1 => (ReqType.PICTURE_LOAD, new StringRequest { Val = name }),
                2 => (ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = CreateGibberish() }),
                3 => (ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { Content = $"{sent}\u202E" }),
                _ => PickRequest(lobbyRequests),
            };
            player.Send(player.Handle, number, request);
            if (sent % 5 == 0)
            {
                var (type, data) = PickRequest(matchRequests);
                match.Send(type, data);
            }
            // Counts rounds, so the additional match request in every fifth round isn't included.
            // Ten rounds take at least the 27 ms of the pause, which limits them to about 370 a
            // second.
            sent++;
            // The server disconnects clients that send more per second.
            if (sent % 10 == 0) Thread.Sleep(27);
            player.Update();
        }
        return sent;

        (int Number, RequestData Request) PickRequest((int, Type)[] requestTypes)
        {
            var (number, type) = requestTypes[random.Next(requestTypes.Length)];
            // If the fuzzer returns null or something other than a RequestData, the number is
            // still sent, with an empty request.
            return (number, fuzzer.Create(type) as RequestData ?? new RequestData());
        }

        // The limit 0xD800 is where surrogates begin, so each character is valid on its own,
        // though it may be a control character.
        string CreateGibberish() => string.Concat(Enumerable.Range(0, 5).Select(_ => (char)random.Next(0xD800)));

        byte[] CreateDamagedFile()
        {
            var original = pictures[random.Next(pictures.Length)];
            // The range copies the array, so the shared pictures stay intact. One file in four is
            // cut at a random length, possibly to nothing. Up to two bytes are then overwritten,
            // unless the file is empty.
            var file = original[..(random.Next(4) == 0 ? random.Next(original.Length) : original.Length)];
            for (var hits = random.Next(3); hits > 0 && file.Length > 0; hits--) file[random.Next(file.Length)] = (byte)random.Next(256);
            return file;
        }
    }

    TestPlayer NewPlayer(string name, Action step)
    {
        var runner = new Runner(new KcpTransport(TimeProvider.System, new UdpNetwork()));
        runners.Add(runner);
        return new TestPlayer(name, server.Address.Port, runner, step);
    }

    /// <summary>Does the work thirty times a second until the test is over.</summary>
    void RunLoop(Action work)
    {
        for (var step = CreatePacer(work); !isOver;) step();
    }

    /// <returns>An action that does the work once and then waits for the time of the next step.</returns>
    static Action CreatePacer(Action work)
    {
        var next = Stopwatch.GetTimestamp();
        return () =>
        {
            work();
            // Steps are scheduled from the previous target, so a slow step is made up for by
            // shorter waits. The backlog is limited to one second: after a stall of five seconds,
            // about 30 steps follow without a pause, not 150.
            next = Math.Max(next + (long)(StepSeconds * Stopwatch.Frequency), Stopwatch.GetTimestamp() - Stopwatch.Frequency);
            var wait = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), next);
            if (wait > TimeSpan.Zero) Thread.Sleep(wait);
        };
    }
}
