using Base;
using Common;

namespace TestHelpers;

/// <summary>Base class of tests that need an engine without a window and a manual game clock.</summary>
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
