using Base;
using Common;
using EngineTests;

namespace ClientTests.Services;

/// <summary>An engine without a window, and a game clock that the test turns.</summary>
public abstract class HostTest : EngineTest
{
    protected readonly ManualClock clock = new();
    readonly Host before = Host.Current;

    protected HostTest() => Host.Current = new Host { Time = clock };

    public override void Dispose()
    {
        Host.Current = before;
        base.Dispose();
    }
}
