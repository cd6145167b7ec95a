using Common;

namespace Server;

/// <summary>
/// Runs the scheduled events of a match in order of time: ends of actions, skill steps, fire damage, respawns. During an event, the match
/// clock stands at the time for which the event was scheduled, so that everything that follows from it starts exactly then.
/// </summary>
/// <remarks>
/// Schedule everything that happens later, instead of checking a variable in every step. When an event runs, it must check whether the
/// entities that it concerns still exist. Of several events at the same time, ends of actions come first.
/// </remarks>
sealed class Scheduler(Match match)
{
    readonly PriorityQueue<(string Name, Action Action), (long Time, bool IsAfterEnds, long Number)> events = new();
    long lastNumber;

    /// <summary>Time of the current event, in milliseconds of the match clock.</summary>
    public long Now { get; private set; } = TimeManager.Instance.GetTime();

    public void At(long time, string name, Action action) => events.Enqueue((name, action), (Math.Max(time, Now), true, ++lastNumber));

    public void After(float seconds, string name, Action action) => At(TimeAfter(seconds), name, action);

    /// <summary>Returns the seconds since a time, never negative.</summary>
    public float SecondsSince(long time) => TimeManager.Instance.CalcTimeElapsed(time);

    /// <summary>Returns the time a number of seconds from now.</summary>
    public long TimeAfter(float seconds) => Now + ActionRunner.ToMilliseconds(seconds);

    /// <summary>Runs an action after the current event. If there is none, the action waits until the match next runs its events.</summary>
    public void Post(Action action) => At(Now, "posted action", action);

    /// <summary>Schedules the end of an action, or a change of its type.</summary>
    public void AtActionEnd(long time, Action action) =>
        events.Enqueue(("end of an action", action), (Math.Max(time, Now), false, ++lastNumber));

    /// <summary>
    /// Runs all events that are due by a time, including those that they schedule in turn. If one fails, the others still run.
    /// </summary>
    public void RunUntil(long until)
    {
        while (events.TryPeek(out var entry, out var due) && due.Time <= until)
        {
            events.Dequeue();
            SetNow(due.Time);
            match.RunSafely(entry.Name, entry.Action);
        }
        SetNow(until);
    }

    void SetNow(long time) => TimeManager.Instance.TimeOverride = Now = Math.Max(Now, time);
}
