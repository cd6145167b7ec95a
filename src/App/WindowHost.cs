using Engine;

namespace App;

/// <summary>The window that the game runs in, with what plays a script in it if there is one.</summary>
sealed class WindowHost : IDisposable
{
    /// <summary>Frames a second while the window is minimised: enough for its links to live on.</summary>
    const int RestingRate = 10;

    readonly GameWindow window;
    readonly WindowInput input;
    readonly SoundDevice? sound;
    long last;

    public WindowHost(Options options, string? script, string? pictures = null)
    {
        var (width, height) = options.Size;
        window = new GameWindow("Tumblix", width, height, hidden: script != null);
        input = new WindowInput(window);
        if (window.HasScreen && Resources.Find<Texture>("icon") is { } icon) window.SetIcon(icon);
        if (script == null) sound = new SoundDevice();
        else
        {
            Player = new ScriptPlayer(window, script, pictures ?? options["pictures"] ?? "out/pictures");
            window.Draws = options.Has("realtime");
        }
    }

    public ScriptPlayer? Player { get; }

    /// <summary>Takes along, before each frame, what goes by the same time.</summary>
    public Action<double>? Turning { get; init; }

    public bool IsOpen => !Loop.IsQuitting && Player is not { IsOver: true };

    public void Step(double seconds)
    {
        Turning?.Invoke(seconds);
        Loop.Step(seconds);
        Player?.Step();
        window.Present();
    }

    /// <summary>Frames at their rate on the real clock, until the window is closed or the script is over.</summary>
    public void Run()
    {
        last = TimeProvider.System.GetTimestamp();
        input.HeldUp += () => { if (IsOpen && Wait < 0.001) StepNow(); };
        while (IsOpen)
        {
            window.Draws = !window.IsMinimised;
            var wait = (int)(Wait * 1000);
            if (wait > 0) Thread.Sleep(wait);
            StepNow();
        }
    }

    /// <summary>Seconds until the next frame is due.</summary>
    double Wait => 1.0 / (window.Draws ? Time.FrameRate : RestingRate) - TimeProvider.System.GetElapsedTime(last).TotalSeconds;

    void StepNow()
    {
        var now = TimeProvider.System.GetTimestamp();
        var seconds = TimeProvider.System.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        Step(seconds);
    }

    /// <summary>Ends the game; the status that the program ends with.</summary>
    public int Close()
    {
        Loop.Reset();
        if (Player?.Failure is not { } failure) return 0;
        Console.Error.WriteLine(failure);
        return 1;
    }

    public void Dispose()
    {
        sound?.Dispose();
        input.Dispose();
        window.Dispose();
    }
}
