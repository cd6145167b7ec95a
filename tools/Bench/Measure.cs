using System.Diagnostics;

namespace Bench;

static class Measure
{
    /// <summary>
    /// The microseconds that each action takes when nothing disturbs it. They take turns, so that a busy machine
    /// slows all of them alike.
    /// </summary>
    public static double[] Microseconds(params Action[] actions)
    {
        const int repeats = 10;
        var time = Stopwatch.StartNew();
        var best = Enumerable.Repeat(double.MaxValue, actions.Length).ToArray();
        // The first seconds are for the compiler, which improves what runs often.
        while (time.Elapsed.TotalSeconds < 5)
            for (var i = 0; i < actions.Length; i++)
            {
                var start = Stopwatch.GetTimestamp();
                for (var repeat = 0; repeat < repeats; repeat++) actions[i]();
                best[i] = Math.Min(best[i], Stopwatch.GetElapsedTime(start).TotalMicroseconds / repeats);
            }
        return best;
    }

    /// <summary>The bytes that an action allocates once it is warm.</summary>
    public static long Bytes(Action action)
    {
        for (var i = 0; i < 100; i++) action();
        var before = GC.GetAllocatedBytesForCurrentThread();
        action();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
