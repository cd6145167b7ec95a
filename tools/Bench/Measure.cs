using System.Diagnostics;
using Engine;

namespace Bench;

static class Measure
{
    /// <summary>The time that this program has used on all processors so far.</summary>
    public static TimeSpan Work => Environment.CpuUsage.TotalTime;

    /// <summary>Measures how long an update takes without drawing.</summary>
    public static IEnumerable<Figure> Updates(string name, int count, Action update)
    {
        var times = new double[count];
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < count; i++)
        {
            var start = Stopwatch.GetTimestamp();
            update();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(times);
        yield return new(name, times[count / 2], "ms without drawing");
        yield return new($"{name}.garbage", (double)bytes / count, "bytes per frame");
    }

    /// <summary>Measures how fast frames are shown one after the other, as on a screen, and what a frame contains.</summary>
    public static IEnumerable<Figure> Frames(string name, GameWindow window, Action update)
    {
        for (var i = 0; i < 60; i++) Show();
        var work = Work;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var time = Stopwatch.StartNew();
        var frames = 0;
        for (; time.Elapsed.TotalSeconds < 5; frames++) Show();
        var seconds = time.Elapsed.TotalSeconds;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        yield return new(name, frames / seconds, "frames per second");
        // This is more reliable than the frame rate while other programs are running.
        yield return new($"{name}.work", (Work - work).TotalMilliseconds / frames, "ms of CPU time per frame");
        yield return new($"{name}.garbage", (double)bytes / frames, "bytes per frame");
        yield return new($"{name}.calls", window.DrawStats.DrawCalls, "draw calls");
        yield return new($"{name}.triangles", window.DrawStats.Triangles, "triangles");
        yield return new($"{name}.outlines", window.OutlinesEnabled ? 1 : 0, "drawn");

        void Show()
        {
            update();
            Present(window);
        }
    }

    /// <summary>Shows a frame and waits until it is drawn, as a window on a screen does. A hidden window wouldn't wait.</summary>
    public static void Present(GameWindow window)
    {
        window.Present();
        window.WaitUntilDrawn();
    }

    /// <summary>
    /// Returns how many microseconds each action takes at best. The actions take turns, so that a busy machine slows
    /// all of them down equally.
    /// </summary>
    public static double[] Microseconds(params Action[] actions)
    {
        const int repeats = 10;
        var time = Stopwatch.StartNew();
        var best = Enumerable.Repeat(double.MaxValue, actions.Length).ToArray();
        // The first seconds give the JIT compiler time to optimise the code.
        while (time.Elapsed.TotalSeconds < 5)
            for (var i = 0; i < actions.Length; i++)
            {
                var start = Stopwatch.GetTimestamp();
                for (var repeat = 0; repeat < repeats; repeat++) actions[i]();
                best[i] = Math.Min(best[i], Stopwatch.GetElapsedTime(start).TotalMicroseconds / repeats);
            }
        return best;
    }

    /// <summary>Returns how many bytes an action allocates after a warm-up.</summary>
    public static long Bytes(Action action)
    {
        for (var i = 0; i < 100; i++) action();
        var before = GC.GetAllocatedBytesForCurrentThread();
        action();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
