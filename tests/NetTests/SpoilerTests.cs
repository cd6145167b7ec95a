/*
 * Three threads share the work: one steps the server, one is the spoiler's, and the test's own
 * moves the eight players. The constructor starts the first, and Play starts the spoiler, waits
 * until he is in a match and then lets the others begin. After the given time isOver ends both
 * loops, and only when they are joined are the times of the steps and the number of requests read.
 * The test fails if an error was logged, if one of the eight lost his link, or if the spoiler sent
 * too little to be a burden.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Numerics;
using Base;
using Common;
using KeelNetExt;
using Server;

namespace NetTests;

/// <summary>
/// Somebody with a client of his own sends whatever he likes, as fast as he can, while eight others play. All goes over real sockets.
/// </summary>
public sealed class SpoilerTests : IDisposable
{
    const double StepLength = 1.0 / PracticeServer.StepsPerSecond;

    /// <summary>In the first seconds everything is done for the first time, which takes longer.</summary>
    const int WarmUp = 3 * PracticeServer.StepsPerSecond;

    static readonly string album = Path.Combine(ContentFolder.Root, "tests", "ClientTests", "PlayerData", "server", "pictures");

    /// <summary>A drawing and a photo.</summary>
    static readonly byte[][] pictures = [.. Directory.GetFiles(album).Select(File.ReadAllBytes)];

    /// <summary>They would lead him out of the match.</summary>
    static readonly int[] ways =
        [ReqType.PLAYER_START_GAME, ReqType.PLAYER_RESUME_GAME, ReqType.PLAYER_EXIT_GAME, ReqType.PLAYER_EXIT_OBSERVE_GAME];

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    /// <summary>
    /// Lines may be logged on another thread than the one that reads them.
    /// </summary>
    readonly ConcurrentQueue<string> errors = new();
    readonly Log log = new(null);
    /// <summary>
    /// Milliseconds for each step. Only the server's loop adds to it, and the values are read when
    /// that thread has ended.
    /// </summary>
    readonly List<double> steps = [];
    /// <summary>
    /// The test's thread and the spoiler's both add to it, through NewPlayer.
    /// </summary>
    readonly ConcurrentBag<Runner> runners = [];
    readonly Thread loop;
    readonly PracticeServer server;
    /// <summary>
    /// Each is set by one thread and awaited in a loop by another, which has to see the change.
    /// </summary>
    volatile bool isPlaying, isOver;

    public SpoilerTests()
    {
        log.MessageLogged += (level, line) => { if (level == LogLevel.Error) errors.Enqueue(line); };
        Host.Current = new Host { Log = log };
        // Port 0 lets the system choose a free one, which NewPlayer reads from the server's
        // address.
        server = new PracticeServer(new ServerOptions { DataFolder = folder.FullName, Port = 0, Log = log });
        loop = new Thread(() => InTime(() =>
        {
            var began = Stopwatch.GetTimestamp();
            server.Step();
            steps.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
        }));
        loop.Start();
    }

    public void Dispose()
    {
        foreach (var runner in runners) runner.Dispose();
        server.Dispose();
        folder.Delete(recursive: true);
    }

    [Fact]
    public void Eight_people_play_on_whatever_a_ninth_one_sends() => Play(seconds: 4);

    [Fact(Explicit = true)]
    public void Eight_people_play_on_for_a_minute() => Play(seconds: 60);

    void Play(int seconds)
    {
        List<LinkPlayer> players = [];
        // All eight get this same step, so while one waits for an answer the others are updated
        // too. The list is still empty here, and is read anew at each call.
        var step = Pacer(() => players.ForEach(player => player.Update()));
        for (var i = 1; i <= 8; i++) players.Add(NewPlayer($"player{i}", step));
        foreach (var player in players) player.LogIn();
        var sent = 0;
        var spoiler = new Thread(() => sent = Spoil());
        spoiler.Start();
        // He comes first, and seven of them into the same match.
        players[0].Until(() => isPlaying);
        var clients = players.ConvertAll(player => MatchClient.Start(player));
        players[0].Until(() => clients.TrueForAll(client => client.Game.Started));
        // At thirty steps a second this skips 90 more, so a run of four seconds leaves about 30 to
        // be judged.
        var first = steps.Count + WarmUp;
        var random = new Random(1);
        var longest = 0.0;
        var began = Stopwatch.GetTimestamp();
        for (var round = 0; Stopwatch.GetElapsedTime(began).TotalSeconds < seconds; round++)
        {
            var client = clients[round % clients.Count];
            // Whoever's match has ended or lost its connection gets a new one in the same place,
            // so the turns go on among eight.
            if (client.Game.End || !client.IsConnected) client = clients[round % clients.Count] = Again(client);
            var dir = Space.ToDirection(Space.Rotation(0, random.Next(360), 0));
            var asked = Stopwatch.GetTimestamp();
            client.Send(ReqType.GAME_TURN, new TurnRequest { Dir = dir }, (_, _) =>
                longest = Math.Max(longest, Stopwatch.GetElapsedTime(asked).TotalMilliseconds));
            client.Send(ReqType.GAME_BTN_ATTACK_DOWN, new AttackBtnRequest { Rot = Quaternion.Identity });
            step();
        }
        // After all that was thrown at the pictures, everybody must still be able to save one and
        // get the same bytes back.
        foreach (var player in players)
        {
            var name = PictureName.Make(1, "0.1", player.Id, ImageType.Photo, DateTimeOffset.UnixEpoch);
            Assert.Equal(0, player.Do(ReqType.PICTURE_SAVE, new PictureSaveRequest { Name = name, File = pictures[0] }));
            Assert.Equal(pictures[0], player.Get<PictureResponse>(ReqType.PICTURE_LOAD, new StringRequest { Val = name }).File);
        }
        // This comes before the joins, as both threads run until it is set.
        isOver = true;
        spoiler.Join();
        loop.Join();

        var sorted = steps.Skip(first).Order().ToList();
        // Of 1800 steps this takes the second longest, since 1800 / 1000 is 1. With fewer than
        // 1000 it is the longest itself.
        var (middle, most) = (sorted[sorted.Count / 2], sorted[^(1 + sorted.Count / 1000)]);
        TestContext.Current.TestOutputHelper?.WriteLine($"""
            {sent} senseless requests in {seconds} s. The others waited {longest:0} ms at most for an answer.
            Steps of the server: {middle:0.0} ms in the middle, {most:0.0} ms at most in 999 of 1000, {sorted[^1]:0.0} ms the longest,
            {steps.Max():0} ms before all was warm.
            """);
        // In four seconds he must have sent 200, or the others would have been tried by nobody.
        // What he sends to the match isn't counted.
        Assert.InRange(sent, seconds * 50, int.MaxValue);
        Assert.DoesNotContain(players, player => player.IsLost);
        Assert.Empty(errors);
    }

    /// <summary>The match is over: the next one begins.</summary>
    static MatchClient Again(MatchClient client)
    {
        client.End();
        client.Player.Do(ReqType.PLAYER_EXIT_GAME);
        return MatchClient.Start(client.Player);
    }

    /// <returns>How much he has sent.</returns>
    int Spoil()
    {
        // Nobody listens to this log, so what is written to it doesn't get among the errors that
        // fail the test.
        Host.Current = new Host { Log = new Log(null) };
        var random = new Random(2);
        var absurd = new Absurd(random);
        var sent = 0;
        // The step below uses the variable that its own player is assigned to, so it must have a
        // value before.
        LinkPlayer player = null!;
        player = NewPlayer("spoiler", () =>
        {
            Thread.Sleep(3);
            player.Update();
        });
        player.LogIn();
        var match = MatchClient.Start(player);
        isPlaying = true;
        absurd.Known = [player.Id, player.Id - 1, .. match.Game.EntityDict.Keys];
        var deeds = server.Matches.Requests.RequestTypes.ToArray();
        // Without these he stays in his match and can trouble both the lobby and the match.
        var wishes = server.Lobby.Requests.RequestTypes.Where(kind => !ways.Contains(kind.Number)).ToArray();
        while (!isOver)
        {
            if (!match.IsConnected) match = Again(match);
            // Two owners, two kinds and a thousand endings make 4000 names, few enough that he may
            // ask for one he has saved.
            var name = $"remote_1_0v1_{player.Id - random.Next(2)}_{random.Next(2)}_{260802000000 + random.Next(1000)}.png";
            // Each of the first four comes once in six times, and the remaining two in six are any
            // request of the lobby.
            var (number, request) = random.Next(6) switch
            {
                0 => (ReqType.PICTURE_SAVE, new PictureSaveRequest { Name = name, File = Damaged() }),
                1 => (ReqType.PICTURE_LOAD, new StringRequest { Val = name }),
                2 => (ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = Gibberish() }),
                3 => (ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { Content = $"{sent}\u202E" }),
                _ => Any(wishes),
            };
            player.Send(player.Handle, number, request);
            if (sent % 5 == 0)
            {
                var (deed, data) = Any(deeds);
                match.Send(deed, data);
            }
            // Ten requests and 27 ms of rest make about 370 a second at most, and a fifth of that,
            // 74, for the match.
            sent++;
            // More in a second would cost him his link.
            if (sent % 10 == 0) Thread.Sleep(27);
            player.Update();
        }
        return sent;

        (int Number, RequestData Request) Any((int, Type)[] kinds)
        {
            var (number, record) = kinds[random.Next(kinds.Length)];
            return (number, absurd.Make(record) as RequestData ?? new RequestData());
        }

        // Surrogates begin at 0xD800, so each character below is valid by itself, control
        // characters included.
        string Gibberish() => string.Concat(Enumerable.Range(0, 5).Select(_ => (char)random.Next(0xD800)));

        // One in four is cut short, perhaps to nothing, and then up to two bytes are overwritten.
        // The range makes a copy, so the shared pictures stay whole for Play to compare with. An
        // empty file has no byte to hit, hence the check of its length.
        byte[] Damaged()
        {
            var whole = pictures[random.Next(pictures.Length)];
            var file = whole[..(random.Next(4) == 0 ? random.Next(whole.Length) : whole.Length)];
            for (var hits = random.Next(3); hits > 0 && file.Length > 0; hits--) file[random.Next(file.Length)] = (byte)random.Next(256);
            return file;
        }
    }

    LinkPlayer NewPlayer(string name, Action step)
    {
        var runner = new Runner(new KcpTransport(TimeProvider.System, new UdpNetwork()));
        runners.Add(runner);
        return new LinkPlayer(name, server.Address.Port, runner, step);
    }

    /// <summary>Does something thirty times a second until all is over.</summary>
    void InTime(Action work)
    {
        for (var step = Pacer(work); !isOver;) step();
    }

    /// <returns>Does something once, and waits until it is time for the next.</returns>
    static Action Pacer(Action work)
    {
        var next = Stopwatch.GetTimestamp();
        return () =>
        {
            work();
            // Time lost is made up for by steps without a wait, but for one second at most. After
            // a halt of five seconds about 30 steps follow at once, and not 150.
            next = Math.Max(next + (long)(StepLength * Stopwatch.Frequency), Stopwatch.GetTimestamp() - Stopwatch.Frequency);
            // This is negative when the step is late, and then the next one follows at once.
            var wait = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), next);
            if (wait > TimeSpan.Zero) Thread.Sleep(wait);
        };
    }
}
