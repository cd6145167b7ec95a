namespace Common;

/// <summary>
/// The clock of a match, in milliseconds: the local clock plus an offset that follows the server's clock. It never runs backwards, except
/// after a reset.
/// </summary>
public sealed class TimeManager(Host host)
{
    const float MaxFrameSeconds = 0.2f;
    const long MaxCorrection = 50, MaxServerSilence = 300;

    /// <summary>
    /// Whether a reset has arrived during a slow frame, so that its time was already out of date. The next server time is then used for the
    /// reset. Otherwise, the clocks of two machines would take minutes to agree.
    /// </summary>
    bool mustReset;

    (DateTimeOffset Day, long Stamp)? clockStart;

    /// <summary>The clock of the current thread's host.</summary>
    public static TimeManager Instance => Host.Current.Clock;

    /// <summary>The milliseconds to add to the local clock.</summary>
    public long TimeOffset { get; private set; }

    /// <summary>The last time that the clock has returned while it was running.</summary>
    public long PreTime { get; private set; }

    /// <summary>
    /// Overrides the clock while something is processed at its own time, such as scheduled work of a match or a change that a message
    /// reports. Null while the clock runs.
    /// </summary>
    public long? TimeOverride { get; set; }

    /// <summary>The latest time that the server has sent, or 0 if there is none.</summary>
    public long LatestServerTime { get; private set; }

    /// <summary>
    /// The local clock. It starts with the time of day and then runs independently, so that a match isn't disturbed when the system time is
    /// changed.
    /// </summary>
    long LocalTime
    {
        get
        {
            var (day, stamp) = clockStart ??= (host.Time.GetUtcNow(), host.Time.GetTimestamp());
            return (day + host.Time.GetElapsedTime(stamp)).ToUnixTimeMilliseconds();
        }
    }

    /// <summary>
    /// Advances the local clock to the time of day, which can be ahead after the machine has slept or its clock was changed. Not to be
    /// called during a match.
    /// </summary>
    public void SyncWithSystemClock()
    {
        if (host.Time.GetUtcNow().ToUnixTimeMilliseconds() > LocalTime) clockStart = null;
    }

    public long GetTime() => TimeOverride ?? RunningTime;

    long RunningTime => PreTime = Math.Max(PreTime, LocalTime + TimeOffset);

    /// <summary>
    /// The time up to which the client has received all of the server's time-based decisions. It follows the server's messages, so that it
    /// never gets ahead of one that is still on its way, unless the server has been silent for <see cref="MaxServerSilence"/> milliseconds.
    /// </summary>
    public long ConfirmedTime => LatestServerTime == 0 ? GetTime() : Math.Max(LatestServerTime, RunningTime - MaxServerSilence);

    /// <summary>Runs an action with the clock set to another time.</summary>
    public void RunAsOf(long time, Action work)
    {
        var before = TimeOverride;
        TimeOverride = time;
        try { work(); }
        finally { TimeOverride = before; }
    }

    /// <summary>Returns the seconds since a time, never negative.</summary>
    public float CalcTimeElapsed(long startTime) => Math.Max(0, CalcTimeElapsed(startTime, GetTime()));

    /// <summary>Returns the seconds until a time, never negative.</summary>
    public float CalTimeRemain(long endTime) => Math.Max(0, CalcTimeElapsed(GetTime(), endTime));

    /// <summary>Returns the seconds from one time to another; negative if the second one is earlier.</summary>
    public static float CalcTimeElapsed(long startTime, long endTime) => (endTime - startTime) / 1000f;

    /// <summary>
    /// Adjusts the clock to a time that the server has sent. The clock moves by a tenth of the difference, but at most 50 ms; after a
    /// reset, it moves by all of it. In a slow frame, it doesn't move, because the message may have waited for a while.
    /// </summary>
    public void HandleServerTime(long time, bool reset)
    {
        LatestServerTime = reset ? time : Math.Max(LatestServerTime, time);
        mustReset |= reset;
        if (host.LastDeltaTime > MaxFrameSeconds) return;
        if (!mustReset)
        {
            TimeOffset += Math.Clamp((long)((time - LocalTime - TimeOffset) * 0.1), -MaxCorrection, MaxCorrection);
            return;
        }
        // Restart the local clock before calculating the offset. Otherwise the offset would include time that the machine has slept, and be
        // wrong as soon as the local clock catches up.
        clockStart = null;
        (TimeOffset, PreTime) = (time - LocalTime, 0);
        mustReset = false;
    }
}
