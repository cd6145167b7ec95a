using System.Diagnostics;
using Client;
using Engine;

namespace Bench;

/// <summary>How fast the lobby is drawn with its robot and its panel, into memory as on a machine without a graphics card.</summary>
sealed class LobbyFigures : IFigures
{
    const double Frame = 1 / 30.0;

    public string Area => "lobby";

    public IEnumerable<Figure> Measure()
    {
        SampleState.Begin();
        Scenes.Load("Lobby");
        Loop.Run(4);
        var updates = new double[300];
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < updates.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Loop.Step(Frame);
            updates[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(updates);
        yield return new("lobby.update", updates[updates.Length / 2], "ms without drawing");
        yield return new("lobby.update.garbage", (double)bytes / updates.Length, "bytes a frame");

        using var window = new GameWindow("bench", hidden: true);
        void Show()
        {
            Loop.Step(Frame);
            window.Present();
        }

        for (var i = 0; i < 60; i++) Show();
        var work = Process.GetCurrentProcess().TotalProcessorTime;
        var time = Stopwatch.StartNew();
        var frames = 0;
        for (; time.Elapsed.TotalSeconds < 5; frames++) Show();
        yield return new("lobby.draw", frames / time.Elapsed.TotalSeconds, "frames a second");
        yield return new("lobby.draw.work", (Process.GetCurrentProcess().TotalProcessorTime - work).TotalMilliseconds / frames, "ms of all processors a frame");
        yield return new("lobby.draw.calls", window.Work.DrawCalls, "draw calls");
        yield return new("lobby.draw.triangles", window.Work.Triangles, "triangles");
        yield return new("lobby.draw.outlines", window.Outlines ? 1 : 0, "drawn");
    }
}
