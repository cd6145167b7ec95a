/*
 * Installs a new current Host whose time source reports one fixed instant and whose log copies
 * error messages, and no other levels, into Errors, where a test can compare them after calling
 * Start.
 */
using Base;
using Common;

namespace WireTests;

/// <summary>A host whose clock stands still and whose errors are kept.</summary>
sealed class TestHost : TimeProvider
{
    public const long Now = 1000;

    public readonly List<string> Errors = [];

    public static TestHost Start()
    {
        var host = new TestHost();
        var log = new Log(null);
        log.MessageLogged += (level, message) => { if (level == LogLevel.Error) host.Errors.Add(message); };
        Host.Current = new Host { Time = host, Log = log };
        return host;
    }

    public override long GetTimestamp() => 0;
    public override DateTimeOffset GetUtcNow() => DateTimeOffset.FromUnixTimeMilliseconds(Now);
}
