using System.Diagnostics;
using System.Runtime;
using Engine;
using Server;

namespace Bench;

/// <summary>
/// How smoothly a player sees a real fight, four against four with weapons and tricks: the first one after the game has started, and a
/// later one. Robots control all toys, including the player's, and do the same in every run. So counts can be compared whatever else the
/// machine does, but times only on an idle machine.
/// </summary>
sealed class FightFigures : IFigures
{
    const int Seconds = 30;
    const double Frame = 1.0 / PracticeServer.StepsPerSecond, LateInterval = 1.5 * Frame;

    const int SampleFrames = 20 * PracticeServer.StepsPerSecond, ThirdMinuteStart = 120 * PracticeServer.StepsPerSecond;

    readonly List<FrameSample> frames = [];
    RealFight fight = null!;

    public string Area => "fight";

    public IEnumerable<Figure> Measure()
    {
        using (fight = new())
        {
            fight.LogIn(Step);
            foreach (var figure in Fight("fight.first")) yield return figure;
            fight.ReturnToLobby(Step);
            foreach (var figure in Fight("fight.later")) yield return figure;
        }
    }

    IEnumerable<Figure> Fight(string name)
    {
        fight.Begin(Step);
        // Keep the frame in which the match begins, because it is part of the fight.
        frames.RemoveRange(0, frames.Count - 1);
        (fight.Download, fight.Upload) = (default, default);
        while (frames.Count < Seconds * PracticeServer.StepsPerSecond) Step();

        var intervals = frames.Select(frame => frame.Interval * 1000).Order().ToList();
        yield return new(name + ".interval", intervals[intervals.Count / 2], "ms from frame to frame");
        yield return new(name + ".interval.slow", intervals[intervals.Count * 99 / 100], "ms, 99th percentile");
        yield return new(name + ".interval.longest", intervals[^1], "ms");
        yield return new(name + ".late", GetLatePercentage(frames), "% of frames later than 1.5 intervals");
        yield return new(name + ".late.begin", GetLatePercentage(frames.Take(SampleFrames)), "% in the first 20 s");
        var firstSecond = frames.Take(PracticeServer.StepsPerSecond);
        var compiled = firstSecond.Sum(frame => frame.Compiled);
        yield return new(name + ".compiled", compiled, "methods compiled during the frames of the first second");
        yield return new(name + ".work", frames.Average(frame => frame.Work), "ms of CPU time per frame");
        yield return new(name + ".garbage", frames.Average(frame => frame.Garbage), "bytes per frame");
        yield return new(name + ".calls", frames.Average(frame => frame.Calls), "draw calls per frame");
        yield return new(name + ".triangles", frames.Average(frame => frame.Triangles), "triangles per frame");
        yield return new(name + ".memory", Process.GetCurrentProcess().WorkingSet64 / 1e6, "MB with the server");
        yield return new(name + ".packets", (double)fight.Download.Packets / Seconds, "packets per second to a client");
        yield return new(name + ".traffic", (double)fight.Download.Bytes / Seconds, "bytes per second to a client, with headers");
        yield return new(name + ".packets.up", (double)fight.Upload.Packets / Seconds, "packets per second from a client without input");
        yield return new(name + ".traffic.up", (double)fight.Upload.Bytes / Seconds, "bytes per second from it, with headers");

        // Continue to the third minute without drawing.
        fight.Window.IsRendering = false;
        while (frames.Count < ThirdMinuteStart) Step(skipsWait: true);
        fight.Window.IsRendering = true;
        for (var i = 0; i < PracticeServer.StepsPerSecond; i++) Step();
        frames.Clear();
        while (frames.Count < SampleFrames) Step();
        yield return new(name + ".late.third", GetLatePercentage(frames), "% in 20 s of the third minute");
    }

    static double GetLatePercentage(IEnumerable<FrameSample> frames) =>
        100.0 * frames.Count(frame => frame.Interval > LateInterval) / frames.Count();

    void Step() => Step(skipsWait: false);

    /// <summary>Shows one frame in real time. The server's work doesn't count, because in the game the server has its own thread.</summary>
    void Step(bool skipsWait)
    {
        fight.Advance(Frame);
        var start = Stopwatch.GetTimestamp();
        var work = Bench.Measure.Work;
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        var compiled = JitInfo.GetCompiledMethodCount(currentThread: true);
        Loop.Step(Frame);
        Bench.Measure.Present(fight.Window);
        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        compiled = JitInfo.GetCompiledMethodCount(currentThread: true) - compiled;
        var remaining = Frame - Stopwatch.GetElapsedTime(start).TotalSeconds;
        if (remaining > 0 && !skipsWait) Thread.Sleep(TimeSpan.FromSeconds(remaining));
        var interval = Stopwatch.GetElapsedTime(start).TotalSeconds;
        work = Bench.Measure.Work - work;
        var (calls, triangles) = (fight.Window.DrawStats.DrawCalls, fight.Window.DrawStats.Triangles);
        frames.Add(new(interval, work.TotalMilliseconds, garbage, calls, triangles, compiled));
    }

    /// <param name="Interval">Seconds that the frame took, including the wait for the next one.</param>
    /// <param name="Work">Milliseconds of work on all processors.</param>
    readonly record struct FrameSample(double Interval, double Work, long Garbage, int Calls, int Triangles, long Compiled);
}
