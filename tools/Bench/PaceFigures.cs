using System.Diagnostics;
using System.Globalization;
using Engine;
using Server;

namespace Bench;

/// <summary>
/// The frame rate that a real fight could have if nothing limited it. On a busy machine the frozen figures are more reliable: each moment
/// is drawn many times, and the median counts.
/// </summary>
sealed class PaceFigures : IFigures
{
    const double Frame = 1.0 / PracticeServer.StepsPerSecond;
    const int MomentCount = 8, FramesPerMoment = 60,
        StepsBetweenMoments = 2 * PracticeServer.StepsPerSecond, PlayedSteps = 20 * PracticeServer.StepsPerSecond;

    RealFight fight = null!;

    public string Area => "pace";

    public IEnumerable<Figure> Measure()
    {
        using (fight = new())
        {
            fight.LogIn(Step);
            fight.Begin(Step);
            var frames = new List<FrameSample>();
            for (var i = 0; i < MomentCount; i++)
            {
                for (var step = 0; step < StepsBetweenMoments; step++) Step();
                // Shaders may still be compiled during the first frames, so don't measure those.
                for (var time = 0; time < FramesPerMoment; time++) Show(0);
                var moment = new List<FrameSample>();
                for (var time = 0; time < FramesPerMoment; time++) moment.Add(Show(0));
                var interval = Median(moment, frame => frame.Interval);
                var main = Median(moment, frame => frame.Main);
                frames.Add(new(interval, main, moment.Average(frame => frame.Work)));
            }
            yield return new("pace.frozen", 1000 / frames.Average(frame => frame.Interval), "frames per second for frozen moments");
            yield return new("pace.frozen.main", frames.Average(frame => frame.Main), "ms on the main thread per frame");
            yield return new("pace.frozen.work", frames.Average(frame => frame.Work), "ms of CPU time per frame");

            frames.Clear();
            for (var i = 0; i < PlayedSteps; i++)
            {
                fight.Advance(Frame);
                // The game may show several frames during one step of the server, so show two.
                for (var part = 0; part < 2; part++) frames.Add(Show(Frame / 2));
            }
            yield return new("pace.played", 1000 / frames.Average(frame => frame.Interval), "frames per second during play");
            yield return new("pace.played.slow", SlowestHalfSecond(frames), "frames per second in the slowest half second");
            yield return new("pace.played.main", frames.Average(frame => frame.Main), "ms on the main thread per frame");
            yield return new("pace.played.work", frames.Average(frame => frame.Work), "ms of CPU time per frame");
        }
    }

    void Step()
    {
        fight.Advance(Frame);
        Show(Frame);
    }

    FrameSample Show(double seconds)
    {
        var start = Stopwatch.GetTimestamp();
        var work = Bench.Measure.Work;
        var main = GetMainThreadWork();
        Loop.Step(seconds);
        Bench.Measure.Present(fight.Window);
        var interval = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        return new(interval, GetMainThreadWork() - main, (Bench.Measure.Work - work).TotalMilliseconds);
    }

    /// <summary>Returns how many milliseconds this thread has worked, or 0 if the system doesn't report it.</summary>
    static double GetMainThreadWork()
    {
        const string Source = "/proc/thread-self/schedstat";
        return File.Exists(Source) ? double.Parse(File.ReadAllText(Source).Split(' ')[0], CultureInfo.InvariantCulture) / 1e6 : 0;
    }

    static double Median(List<FrameSample> frames, Func<FrameSample, double> value) =>
        frames.Select(value).Order().ElementAt(frames.Count / 2);

    static double SlowestHalfSecond(List<FrameSample> frames)
    {
        var slowest = double.MaxValue;
        var time = 0.0;
        var first = 0;
        for (var last = 0; last < frames.Count; last++)
        {
            time += frames[last].Interval;
            while (time >= 500)
            {
                slowest = Math.Min(slowest, (last - first + 1) * 1000 / time);
                time -= frames[first].Interval;
                first++;
            }
        }
        return slowest;
    }

    /// <summary>All values are in milliseconds.</summary>
    readonly record struct FrameSample(double Interval, double Main, double Work);
}
