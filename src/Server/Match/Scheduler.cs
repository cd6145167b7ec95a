using Common;

namespace Server;

/// <summary>
/// What falls due in a match, whoever it belongs to, in order of time: ends of actions, steps of skills, burns, returns. While something is
/// done that was due, the clock of the match stands at the time at which it was due, so that what follows begins exactly there.
/// </summary>
/// <remarks>
/// Whatever has to happen later is an entry here, never a variable that somebody looks at in every step. When it falls due it asks whether
/// those whom it concerns are still there. At one time, ends of actions come before all other work.
/// </remarks>
sealed class Scheduler(Match match)
{
    readonly PriorityQueue<(string What, Action Work), (long Time, bool IsAfterEnds, long Number)> work = new();
    long number;

    /// <summary>The time of what is being done, in milliseconds of the match's clock.</summary>
    public long Now { get; private set; } = TimeManager.Instance.GetTime();

    public void At(long time, string what, Action todo) => work.Enqueue((what, todo), (Math.Max(time, Now), true, ++number));

    public void After(float seconds, string what, Action todo) => At(TimeAfter(seconds), what, todo);

    /// <summary>Seconds since a time, never negative.</summary>
    public float SecondsSince(long time) => TimeManager.Instance.CalcTimeElapsed(time);

    /// <summary>The time in so many seconds from now.</summary>
    public long TimeAfter(float seconds) => Now + ActionRunner.ToMilliseconds(seconds);

    /// <summary>After what is being done now. For whoever stands outside of a step that is the next one.</summary>
    public void Post(Action todo) => At(Now, "what was put off", todo);

    /// <summary>For ends of actions and changes of their types.</summary>
    public void AtActionEnd(long time, Action todo) => work.Enqueue(("the end of an action", todo), (Math.Max(time, Now), false, ++number));

    /// <summary>Does what is due by a time, and what comes of it until then. Each piece fails by itself.</summary>
    public void RunUntil(long until)
    {
        while (work.TryPeek(out var todo, out var due) && due.Time <= until)
        {
            work.Dequeue();
            SetNow(due.Time);
            match.RunSafely(todo.What, todo.Work);
        }
        SetNow(until);
    }

    void SetNow(long time) => TimeManager.Instance.TimeOverride = Now = Math.Max(Now, time);
}
