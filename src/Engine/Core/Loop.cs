using Base;

namespace Engine;

/// <summary>Runs the frames. Whoever hosts the game calls <see cref="Step"/>: the window, a test or a script.</summary>
public static class Loop
{
    /// <summary>Where the engine and the game tell what happens.</summary>
    public static Log Log { get; set; } = Log.Console;

    /// <summary>Raised first in each frame: whoever knows of input pushes it now.</summary>
    public static event Action? Polling;

    /// <summary>Raised after all updates: the frame is drawn.</summary>
    public static event Action? Drawing;

    /// <summary>Raised once, before everything is taken down.</summary>
    public static event Action? Quitting;

    /// <summary>Whether somebody asked for the end of the program.</summary>
    public static bool IsQuitting { get; private set; }

    public static void Quit() => IsQuitting = true;

    /// <summary>
    /// Asked when a person closes the window. Whoever has a question first answers yes, and quits himself if the answer is so.
    /// </summary>
    public static Func<bool>? InterceptClose { get; set; }

    /// <summary>What the window's own X does.</summary>
    public static void Close()
    {
        if (InterceptClose?.Invoke() != true) Quit();
    }

    /// <summary>
    /// One frame: input, starts, updates, routines, animators, late updates, the end of what was destroyed, layout, drawing,
    /// and last a scene change that was asked for.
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

    /// <summary>Steps as many frames as the time takes at the aimed rate; for tests and tools that turn the clock by hand.</summary>
    public static void Run(double seconds)
    {
        var frame = 1.0 / Time.TargetFrameRate;
        for (var left = seconds; left > frame / 2; left -= frame) Step(frame);
    }

    /// <summary>Takes everything down and starts anew: all objects, routines and clocks.</summary>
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

    /// <summary>Raises an event of the engine itself: a handler that fails is logged and stops neither the others nor the frame.</summary>
    internal static void Raise<T>(T? handlers, string step, Action<T> call) where T : Delegate
    {
        if (handlers == null) return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
            try { call(handler); }
            catch (Exception error) { Log.Error($"{step} failed in {handler.Method.DeclaringType?.Name}.{handler.Method.Name}: {error}"); }
    }
}
