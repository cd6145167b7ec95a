using System.Diagnostics;
using Common;
using Engine;

namespace App;

/// <summary>The game in its window, or played by a script.</summary>
static class GameCommand
{
    public static int Run(Options options)
    {
        ComponentCatalogue.Add(typeof(Client.MeManager).Assembly);
        Host.Current = new Host { Log = Loop.Log };
        var (width, height) = options.Size;
        var script = options["script"];
        using var window = new GameWindow("Tumblix", width, height, hidden: script != null);
        using var input = new WindowInput(window);
        using var sound = script == null ? new SoundDevice() : null;
        var player = script == null ? null : new ScriptPlayer(window, script, options["pictures"] ?? "out/pictures");

        Scenes.Load(options["scene"] ?? "gallery");
        var clock = Stopwatch.StartNew();
        var last = 0.0;
        while (!Loop.IsQuitting && player is not { IsOver: true })
        {
            var frame = 1.0 / Time.FrameRate;
            if (player != null && !options.Has("realtime")) Loop.Step(frame);
            else
            {
                var wait = last + frame - clock.Elapsed.TotalSeconds;
                if (wait > 0.001) Thread.Sleep((int)(wait * 1000));
                var now = clock.Elapsed.TotalSeconds;
                Loop.Step(now - last);
                last = now;
            }
            player?.Step();
            window.Present();
        }
        Loop.Reset();
        if (player?.Failure is not { } failure) return 0;
        Console.Error.WriteLine(failure);
        return 1;
    }
}
