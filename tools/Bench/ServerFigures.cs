using System.Net;
using Base;
using Common;
using KeelNetExt;
using Server;

namespace Bench;

/// <summary>What a match costs its server: eight toys fight, with weapons and tricks, each seen by eight clients.</summary>
sealed class ServerFigures : IFigures
{
    const int Seats = 8, WarmUp = 3000, Steps = 9000;

    public string Area => "server";

    public IEnumerable<Figure> Measure()
    {
        var clock = new HandClock();
        Host.Current = new Host { Time = clock, Random = new Random(1) };
        PracticeServer.LoadTables();
        // It never ends.
        var mode = (GameInfoTeamNormal)GameManager.Instance.GetGameInfo(10)!;
        (mode.TimeLimit, mode.FactionScoreInfo) = (0, null);

        var folder = Directory.CreateTempSubdirectory("bench");
        using (var store = DataStore.Open(Path.Combine(folder.FullName, "server.db")))
        {
            Robots.Make(store.Accounts);
            var outbox = new Outbox();
            var match = new Match(GameManager.Instance.CreateGame(10)!, store, outbox);
            var sink = new Sink();
            foreach (var account in store.Accounts.All.Take(Seats).ToList())
            {
                var player = match.Seats.Keep(new Session(account.Player.Id, 1, 1, store, outbox));
                match.Seats.Enter(player, new Link(sink, new(0, 0), new(0, 0), [], new()));
                player.Mind = match.Crew.NewMind(player);
            }

            var times = new List<double>();
            var (bytes, garbage) = (0L, 0L);
            for (var step = 0; step < WarmUp + Steps; step++)
            {
                if (step == WarmUp) (times, bytes, garbage) = ([], sink.Bytes, GC.GetAllocatedBytesForCurrentThread());
                clock.Turn(1.0 / PracticeServer.StepsASecond);
                var start = System.Diagnostics.Stopwatch.GetTimestamp();
                match.Step();
                outbox.Send();
                times.Add(System.Diagnostics.Stopwatch.GetElapsedTime(start).TotalMicroseconds);
            }
            times.Sort();
            yield return new("server.step.median", times[Steps / 2], "µs");
            yield return new("server.step.slow", times[Steps * 99 / 100], "µs, but for one in a hundred");
            yield return new("server.step.garbage", (GC.GetAllocatedBytesForCurrentThread() - garbage) / Steps, "bytes");
            yield return new("server.traffic", (sink.Bytes - bytes) / Seats / (Steps / PracticeServer.StepsASecond), "bytes a second to each client");
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Takes what is sent to a client.</summary>
    sealed class Sink() : Connection([], TimeProvider.System)
    {
        public long Bytes { get; private set; }

        public override void Connect(string ip, int port) { }
        protected override void Release() { }
        public override void Send(ReadOnlySpan<byte> bytes) => Bytes += bytes.Length;
    }
}
