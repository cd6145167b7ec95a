/*
 * Checks how the clock of a Host follows the server's time in small steps, jumps on a reset and
 * stays independent of the system clock during a match. Each test uses a host of its own with a
 * ManualClock, so time passes just when the test says so. Times are in milliseconds, while Advance
 * and the frame time take seconds.
 */
using Base;
using Common;

namespace RulesTests;

public class TimeManagerTests
{
    readonly ManualClock clock = new();
    readonly Host host;
    long Now => clock.GetUtcNow().ToUnixTimeMilliseconds();

    public TimeManagerTests() => host = new Host { Time = clock };

    /// <summary>
    /// A tenth of the difference is cut off towards zero, so 5 gives 0 and -15 gives -1, and it is
    /// limited to 50 in both directions.
    /// </summary>
    [Theory]
    [InlineData(1000, 50)]
    [InlineData(30, 3)]
    [InlineData(5, 0)]
    [InlineData(-15, -1)]
    [InlineData(-9000, -50)]
    public void A_server_time_moves_the_clock_by_a_tenth_of_the_difference(int ahead, int moved)
    {
        host.Clock.HandleServerTime(Now + ahead, reset: false);
        Assert.Equal(moved, host.Clock.TimeOffset);
    }

    [Fact]
    public void The_clock_never_runs_backwards_except_after_a_reset()
    {
        var before = host.Clock.GetTime();
        host.Clock.HandleServerTime(Now - 500, reset: false);
        // The offset is now -50, but the clock holds its last value instead of going back. Of the
        // 70 ms that pass next, 50 make up for the offset and 20 are seen.
        Assert.Equal(before, host.Clock.GetTime());
        clock.Advance(0.07);
        Assert.Equal(before + 20, host.Clock.GetTime());
        host.Clock.HandleServerTime(5000, reset: true);
        Assert.Equal(5000, host.Clock.GetTime());
        // The elapsed time until a moment in the future is 0 here, while the static method below
        // returns the negative difference.
        Assert.Equal((0f, 1.5f), (host.Clock.CalcTimeElapsed(6000), host.Clock.CalTimeRemain(6500)));
        Assert.Equal(-1f, TimeManager.CalcTimeElapsed(6000, 5000));
    }

    [Fact]
    public void A_change_of_the_system_time_does_not_affect_a_match()
    {
        var before = host.Clock.GetTime();
        // The system time jumps back an hour and then ahead by eight, but just the two advanced
        // seconds may count.
        foreach (var hours in (int[])[-1, 8])
        {
            clock.Set(clock.GetUtcNow().AddHours(hours));
            clock.Advance(1);
        }
        Assert.Equal(before + 2000, host.Clock.GetTime());
    }

    [Fact]
    public void After_the_machine_has_slept_during_a_match_the_clock_returns_to_the_system_time()
    {
        // Reads the clock once before the sleep, so that there is an earlier time it could cling
        // to.
        host.Clock.GetTime();
        clock.Set(clock.GetUtcNow().AddMinutes(3));
        // The connection was lost, so the server's first time is a reset.
        host.Clock.HandleServerTime(Now, reset: true);
        host.Clock.SyncWithSystemClock();
        Assert.Equal(Now, host.Clock.GetTime());
    }

    [Fact]
    public void Times_received_during_a_slow_frame_are_ignored_but_the_next_one_makes_up_for_a_reset()
    {
        // A frame of 0.25 s makes even a reset go unheeded. The next time then sets the clock to
        // 5100 at once, although it isn't marked as a reset. After that the usual limit applies
        // again: 1000 ms ahead move it by 50.
        host.LastDeltaTime = 0.25f;
        host.Clock.HandleServerTime(5000, reset: true);
        Assert.Equal(0, host.Clock.TimeOffset);
        host.LastDeltaTime = 0.03f;
        host.Clock.HandleServerTime(5100, reset: false);
        Assert.Equal(5100, host.Clock.GetTime());
        host.Clock.HandleServerTime(6100, reset: false);
        Assert.Equal(5150, host.Clock.GetTime());
    }
}
