using System.Diagnostics;
using Base;
using Common;
using KeelNetExt;
using Server;

namespace Bench;

/// <summary>What a match costs its server: eight toys fight with weapons and tricks, and eight clients see all of them.</summary>
sealed class ServerFigures : IFigures
{
    const int Seats = 8, WarmUp = 3000, Steps = 9000;

    public string Area => "server";

    public IEnumerable<Figure> Measure()
    {
        var clock = new ManualClock();
        Host.Current = new Host { Time = clock, Random = new Random(1) };
        PracticeServer.LoadTables();
        // Remove the limits of the mode, because this match must never end.
        var mode = (GameInfoTeamNormal)GameManager.Instance.GetGameInfo(10)!;
        mode.TimeLimit = 0;
        mode.FactionScoreInfo = null;

        var folder = Directory.CreateTempSubdirectory("bench");
        using (var store = DataStore.Open(Path.Combine(folder.FullName, "server.db")))
        {
            RobotAccounts.CreateMissing(store.Accounts);
            var outbox = new Outbox();
            var match = new Match(GameManager.Instance.CreateGame(10)!, store, outbox);
            var sink = new Sink();
            Fill(match, store, outbox, sink);

            for (var step = 0; step < WarmUp; step++) Step();
            var times = new double[Steps];
            var bytes = sink.Bytes;
            var garbage = GC.GetAllocatedBytesForCurrentThread();
            for (var step = 0; step < Steps; step++) times[step] = Step();
            garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
            bytes = sink.Bytes - bytes;
            Array.Sort(times);
            yield return new("server.step.median", times[Steps / 2], "µs");
            yield return new("server.step.slow", times[Steps * 99 / 100], "µs, 99th percentile");
            yield return new("server.step.garbage", garbage / Steps, "bytes");
            yield return new("server.traffic", bytes / Seats / (Steps / PracticeServer.StepsPerSecond), "bytes per second to each client");

            double Step()
            {
                clock.Advance(1.0 / PracticeServer.StepsPerSecond);
                var start = Stopwatch.GetTimestamp();
                match.Step();
                outbox.Send();
                return Stopwatch.GetElapsedTime(start).TotalMicroseconds;
            }
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Fills the match with robots. Each of them has a client that gets all messages.</summary>
    static void Fill(Match match, DataStore store, Outbox outbox, Sink sink)
    {
        foreach (var account in store.Accounts.All.Take(Seats).ToList())
        {
            var player = match.Seats.Reserve(new Session(account.Player.Id, 1, 1, store, outbox));
            match.Seats.Enter(player, new Link(sink, new(0, 0), new(0, 0), [], new()));
            player.Brain = match.Robots.CreateBrain(player);
        }
    }

    /// <summary>Counts the bytes that are sent to clients.</summary>
    sealed class Sink() : Connection([], TimeProvider.System)
    {
        public long Bytes { get; private set; }

        public override void Connect(string ip, int port) { }
        protected override void Release() { }
        public override void Send(ReadOnlySpan<byte> bytes) => Bytes += bytes.Length;
    }
}
