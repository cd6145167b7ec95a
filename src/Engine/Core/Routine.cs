using System.Collections;

namespace Engine;

/// <summary>Base class for the conditions that a routine can wait for.</summary>
public abstract class Wait
{
    internal abstract bool HasEnded { get; }

    /// <summary>Waits for a number of seconds on the scaled clock.</summary>
    public static Wait Seconds(float seconds) => new ForTime(Time.Seconds + seconds);

    /// <summary>Waits until a condition is true. It is checked once per frame.</summary>
    public static Wait Until(Func<bool> condition) => new ForCondition(condition);

    sealed class ForTime(double due) : Wait { internal override bool HasEnded => Time.Seconds >= due - 0.000001; }
    sealed class ForCondition(Func<bool> condition) : Wait { internal override bool HasEnded => condition(); }
}

/// <summary>
/// A ticker that waits for each full second of a countdown. All seconds are measured from its start. Otherwise the delays of frames would
/// add up, and the countdown would take too long.
/// </summary>
public sealed class CountdownTicker
{
    // Each tick ends a millisecond early, so that a frame slightly before the full second isn't missed.
    double nextTickTime = Time.RealSeconds - 0.001;

    /// <summary>Returns a wait for the next full second.</summary>
    public Wait Next()
    {
        nextTickTime++;
        return Wait.Seconds((float)(nextTickTime - Time.RealSeconds));
    }
}

/// <summary>A sequence of steps that runs over several frames. See <see cref="Component.Run"/>.</summary>
public sealed class Routine
{
    static readonly List<Routine> runningRoutines = [];

    readonly Component owner;
    readonly Stack<IEnumerator> steps = new();
    object? waitingFor;
    long lastFrame;

    Routine(Component owner) => this.owner = owner;

    public bool IsRunning { get; private set; }

    internal static Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner);
        if (!owner.IsEnabledInTree() || !owner.IsAlive()) return routine;
        routine.IsRunning = true;
        routine.steps.Push(steps);
        (owner.Routines ??= []).Add(routine);
        runningRoutines.Add(routine);
        routine.Step();
        return routine;
    }

    /// <summary>Ends the routine before its next step. Does nothing if it has already ended.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        owner.Routines?.Remove(this);
    }

    /// <summary>Runs the next step of every routine whose wait is over.</summary>
    internal static void StepAll()
    {
        var count = runningRoutines.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = runningRoutines[i];
            // Skip routines that have already run a step in this frame, because they were started in it or another routine has ended.
            if (routine.IsRunning && routine.lastFrame < Time.Frame) routine.Step();
        }
        runningRoutines.RemoveAll(static routine => !routine.IsRunning);
    }

    internal static void Reset() => runningRoutines.Clear();

    void Step()
    {
        lastFrame = Time.Frame;
        try
        {
            while (IsRunning)
            {
                if (waitingFor is Wait { HasEnded: false } or Routine { IsRunning: true }) return;
                waitingFor = null;
                if (steps.Peek().MoveNext())
                {
                    if (!IsRunning || !HandleYield(steps.Peek().Current)) return;
                    continue;
                }
                steps.Pop();
                if (steps.Count == 0) End();
            }
        }
        catch (Exception error)
        {
            Stop();
            ComponentLifecycle.LogFailure(owner, "routine", error);
        }
    }

    /// <summary>Handles a value that a step has yielded. Returns whether the next step may run in the same frame.</summary>
    bool HandleYield(object? yielded)
    {
        switch (yielded)
        {
            case null: return false;
            case IEnumerator inner:
                steps.Push(inner);
                return true;
            case IEnumerable inner:
                steps.Push(inner.GetEnumerator());
                return true;
            case Routine:
                waitingFor = yielded;
                return true;
            case Wait:
                // Even the shortest wait takes a frame, so that a loop of waits can't freeze the game.
                waitingFor = yielded;
                return false;
            default: throw new InvalidOperationException($"A routine can't wait for {yielded}.");
        }
    }

    void End()
    {
        Stop();
        // Routines that wait for this one continue immediately.
        for (var i = 0; i < runningRoutines.Count; i++)
            if (runningRoutines[i].waitingFor == this) runningRoutines[i].Step();
    }
}
