using System.Collections;

namespace Engine;

/// <summary>What a routine can wait for, besides the next frame.</summary>
public abstract class Wait
{
    internal abstract bool IsOver { get; }

    /// <summary>Waits for seconds of the scaled clock.</summary>
    public static Wait Seconds(float seconds) => new ForTime(Time.Seconds + seconds);

    /// <summary>Waits until a condition holds, looking once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new ForCondition(condition);

    sealed class ForTime(double due) : Wait { internal override bool IsOver => Time.Seconds >= due - 0.000001; }
    sealed class ForCondition(Func<bool> condition) : Wait { internal override bool IsOver => condition(); }
}

/// <summary>
/// The seconds of a countdown, all reckoned from its beginning. If each waited for the next frame anew they would grow, and a match end
/// with some left.
/// </summary>
public sealed class CountdownTicker
{
    // The frame in which one is over may be a little short.
    double next = Time.RealSeconds - 0.001;

    /// <summary>Waits for the end of the next one.</summary>
    public Wait Next()
    {
        next++;
        return Wait.Seconds((float)(next - Time.RealSeconds));
    }
}

/// <summary>Steps that run over several frames. See <see cref="Component.Run"/>.</summary>
public sealed class Routine
{
    static readonly List<Routine> running = [];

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
        running.Add(routine);
        routine.Step();
        return routine;
    }

    /// <summary>Ends the routine before its next step; harmless when it has ended.</summary>
    public void Stop()
    {
        if (!IsRunning) return;
        IsRunning = false;
        owner.Routines?.Remove(this);
    }

    /// <summary>Takes the next step of every routine whose wait is over.</summary>
    internal static void StepAll()
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            // What began in this frame has had its step.
            if (routine.IsRunning && routine.lastFrame < Time.Frame) routine.Step();
        }
        running.RemoveAll(static routine => !routine.IsRunning);
    }

    internal static void Reset() => running.Clear();

    void Step()
    {
        lastFrame = Time.Frame;
        try
        {
            while (IsRunning)
            {
                if (waitingFor is Wait { IsOver: false } or Routine { IsRunning: true }) return;
                waitingFor = null;
                if (steps.Peek().MoveNext())
                {
                    if (!IsRunning || !Follow(steps.Peek().Current)) return;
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

    /// <summary>Does what a step asks for by what it gives back. Tells whether the next one can follow in this frame.</summary>
    bool Follow(object? wish)
    {
        switch (wish)
        {
            case null: return false;
            case IEnumerator inner:
                steps.Push(inner);
                return true;
            case IEnumerable inner:
                steps.Push(inner.GetEnumerator());
                return true;
            case Routine:
                waitingFor = wish;
                return true;
            case Wait:
                // Even the shortest takes a frame, so that a loop of them can't hold the game.
                waitingFor = wish;
                return false;
            default: throw new InvalidOperationException($"A routine can't wait for {wish}.");
        }
    }

    void End()
    {
        Stop();
        // Whoever waits for this one goes on at once.
        for (var i = 0; i < running.Count; i++)
            if (running[i].waitingFor == this) running[i].Step();
    }
}
