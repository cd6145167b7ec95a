using Base;
using Common;

namespace WireTests.Model;

/// <summary>The host of a test's thread, with a test world, a manual clock and a log that is kept.</summary>
sealed class TestMatch : TimeProvider
{
    public readonly RecordingWorld World = new();
    public readonly List<string> Logged = [];
    public double Seconds = 1000;

    public TestMatch()
    {
        var log = new Log(null);
        log.MessageLogged += (_, message) => Logged.Add(message);
        Host.Current = new Host { Time = this, Log = log, World = World };
    }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => TimeSpan.FromSeconds(Seconds).Ticks;
    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddSeconds(Seconds);
}
