using Engine;

namespace App;

/// <summary>The window that the game runs in, with a script player if there is a script.</summary>
sealed class WindowHost : IDisposable
{
    /// <summary>Frames per second while the window is minimised, which is enough to keep connections alive.</summary>
    const int MinimisedFrameRate = 10;

    readonly GameWindow window;
    readonly WindowInput input;
    readonly SoundDevice? sound;
    long lastFrameTime;

    public WindowHost(Options options, string? script, string? pictures = null)
    {
        var (width, height) = options.Size;
        window = new GameWindow("Tumblix", width, height, hidden: script != null);
        input = new WindowInput(window);
        if (window.IsOnScreen && Resources.Find<Texture>("icon") is { } icon) window.SetIcon(icon);
        if (script == null) sound = new SoundDevice();
        else
        {
            Player = new ScriptPlayer(window, script, pictures ?? options["pictures"] ?? "out/pictures");
            window.IsRendering = options.Has("realtime");
        }
    }

    public ScriptPlayer? Player { get; }

    /// <summary>Called before each frame with its length in seconds, to advance whatever shares the game's clock.</summary>
    public Action<double>? BeforeFrame { get; init; }

    public bool IsOpen => !Loop.IsQuitting && Player is not { HasEnded: true };

    public void Step(double seconds)
    {
        BeforeFrame?.Invoke(seconds);
        Loop.Step(seconds);
        Player?.Step();
        window.Present();
    }

    /// <summary>Runs frames in real time until the window is closed or the script is over.</summary>
    public void Run()
    {
        lastFrameTime = TimeProvider.System.GetTimestamp();
        input.EventLoopBlocked += () => { if (IsOpen && SecondsToNextFrame < 0.001) StepNow(); };
        while (IsOpen)
        {
            window.IsRendering = !window.IsMinimised;
            var wait = (int)(SecondsToNextFrame * 1000);
            if (wait > 0) Thread.Sleep(wait);
            StepNow();
        }
    }

    double SecondsToNextFrame =>
        1.0 / (window.IsRendering ? Time.TargetFrameRate : MinimisedFrameRate)
            - TimeProvider.System.GetElapsedTime(lastFrameTime).TotalSeconds;

    void StepNow()
    {
        var now = TimeProvider.System.GetTimestamp();
        var seconds = TimeProvider.System.GetElapsedTime(lastFrameTime, now).TotalSeconds;
        lastFrameTime = now;
        Step(seconds);
    }

    /// <summary>Ends the game and returns the program's exit code.</summary>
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
