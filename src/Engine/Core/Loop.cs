using Base;

namespace Engine;

/// <summary>The main loop. The host of the game, such as the window or a test, calls <see cref="Step"/> for each frame.</summary>
public static class Loop
{
    /// <summary>The log of the engine and the game.</summary>
    public static Log Log { get; set; } = Log.Console;

    /// <summary>Raised at the start of each frame, so that input sources can push their events.</summary>
    public static event Action? Polling;

    /// <summary>Raised after all updates, to draw the frame.</summary>
    public static event Action? Drawing;

    /// <summary>Raised by <see cref="Reset"/> before anything is destroyed.</summary>
    public static event Action? Quitting;

    /// <summary>Whether the program has been asked to quit.</summary>
    public static bool IsQuitting { get; private set; }

    public static void Quit() => IsQuitting = true;

    /// <summary>
    /// Called when the player closes the window. Returns true to keep it open, for example to ask for confirmation; the handler then
    /// calls <see cref="Quit"/> itself if the player confirms.
    /// </summary>
    public static Func<bool>? InterceptClose { get; set; }

    /// <summary>Handles the close button of the window.</summary>
    public static void Close()
    {
        if (InterceptClose?.Invoke() != true) Quit();
    }

    /// <summary>
    /// Runs one frame: input, starts, contacts, updates, routines, animators, late updates, sound, destruction, layout, drawing, and
    /// finally a requested scene change.
    /// </summary>
    /// <param name="seconds">The time since the last frame.</param>
    public static void Step(double seconds)
    {
        Time.Advance(seconds);
        Raise(Polling, nameof(Polling));
        Input.BeginFrame();
        Pointers.Dispatch();
        ComponentLifecycle.QueueDueDestroys();
        ComponentLifecycle.StartAll();
        Contacts.Update();
        ComponentLifecycle.CallEachFrame();
        Routine.StepAll();
        ComponentLifecycle.CallAnimate();
        ComponentLifecycle.CallLateFrame();
        Mixer.Advance(Time.UnscaledDelta);
        ComponentLifecycle.DestroyPending();
        Layout.ArrangeAll();
        Raise(Drawing, nameof(Drawing));
        Scenes.LoadPending();
    }

    /// <summary>
    /// Runs frames at the target rate for a span of time without waiting, for tests and tools. Doesn't advance a <see cref="ManualClock"/>.
    /// </summary>
    public static void Run(double seconds)
    {
        var frame = 1.0 / Time.TargetFrameRate;
        for (var remaining = seconds; remaining > frame / 2; remaining -= frame) Step(frame);
    }

    /// <summary>Destroys all objects and routines, and resets input, sound and clocks.</summary>
    public static void Reset(TimeProvider? time = null)
    {
        Raise(Quitting, nameof(Quitting));
        Scenes.Reset();
        ComponentLifecycle.Reset();
        Routine.Reset();
        Input.Reset();
        Pointers.Reset();
        Mixer.Reset();
        Time.Reset(time ?? TimeProvider.System);
        IsQuitting = false;
        InterceptClose = null;
    }

    static void Raise(Action? handlers, string step) => Raise(handlers, step, static handler => handler());

    /// <summary>Raises an event of the engine. A handler that throws is logged and stops neither the others nor the frame.</summary>
    internal static void Raise<T>(T? handlers, string step, Action<T> call) where T : Delegate
    {
        if (handlers == null) return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try { call(handler); }
            catch (Exception error) { Log.Error($"{step} failed in {handler.Method.DeclaringType?.Name}.{handler.Method.Name}: {error}"); }
    }
}
