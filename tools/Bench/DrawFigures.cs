using System.Diagnostics;
using Engine;

namespace Bench;

/// <summary>How fast a match is drawn, into memory as on a machine without a graphics card, and what one update takes without drawing.</summary>
sealed class DrawFigures : IFigures
{
    const double Frame = 1 / 60.0;

    public string Area => "draw";

    public IEnumerable<Figure> Measure()
    {
        var scene = new MatchScene();
        void Step()
        {
            scene.Animate();
            Loop.Step(Frame);
        }

        for (var i = 0; i < 200; i++) Step();
        var updates = new double[600];
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < updates.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Step();
            updates[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(updates);
        yield return new("draw.update", updates[updates.Length / 2], "ms without drawing");
        yield return new("draw.update.garbage", (double)bytes / updates.Length, "bytes a frame");

        using var window = new GameWindow("bench", hidden: true);
        void Show()
        {
            Step();
            window.Present();
        }

        for (var i = 0; i < 60; i++) Show();
        var work = Process.GetCurrentProcess().TotalProcessorTime;
        bytes = GC.GetAllocatedBytesForCurrentThread();
        var time = Stopwatch.StartNew();
        var frames = 0;
        for (; time.Elapsed.TotalSeconds < 5; frames++) Show();
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        yield return new("draw.match", frames / time.Elapsed.TotalSeconds, "frames a second");
        // Tells more than the frames where other programs run at the same time.
        yield return new("draw.match.work", (Process.GetCurrentProcess().TotalProcessorTime - work).TotalMilliseconds / frames, "ms of all processors a frame");
        yield return new("draw.match.garbage", (double)bytes / frames, "bytes a frame");
        yield return new("draw.match.calls", window.Work.DrawCalls, "draw calls");
        yield return new("draw.match.triangles", window.Work.Triangles, "triangles");
        yield return new("draw.match.outlines", window.Outlines ? 1 : 0, "drawn");
    }
}
