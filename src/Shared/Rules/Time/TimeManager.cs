namespace Common;

/// <summary>
/// The clock of a match in milliseconds: the own clock with an offset that follows the server's. It never runs
/// backwards, except after a reset.
/// </summary>
public sealed class TimeManager(Host host)
{
    const float MaxFrameSeconds = 0.2f;
    const long MaxCorrection = 50, MaxServerSilence = 300;

    /// <summary>
    /// A reset has come that waited for a slow frame and so tells nothing. The next time makes up for it: else the clocks of two machines
    /// would take minutes to find together.
    /// </summary>
    bool mustReset;

    (DateTimeOffset Day, long Stamp)? clockStart;

    /// <summary>The clock of this thread's host.</summary>
    public static TimeManager Instance => Host.Current.Clock;

    /// <summary>What is added to the own clock.</summary>
    public long TimeOffset { get; private set; }

    /// <summary>The last time given out.</summary>
    public long PreTime { get; private set; }

    /// <summary>
    /// The time at which the clock stands while something is done that belongs there: work of a match that fell due, a change that a
    /// message tells. None while it runs.
    /// </summary>
    public long? TimeOverride { get; set; }

    /// <summary>The newest time that the server has told; 0 for none.</summary>
    public long LatestServerTime { get; private set; }

    /// <summary>
    /// The own clock. It begins with the time of day and counts on by itself: a match neither stops nor ends when that is set.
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
    /// Catches up with the time of day, which has gone on while the machine slept, or was set. Not for the middle of a match.
    /// </summary>
    public void SyncWithSystemClock()
    {
        if (host.Time.GetUtcNow().ToUnixTimeMilliseconds() > LocalTime) clockStart = null;
    }

    public long GetTime() => TimeOverride ?? RunningTime;

    long RunningTime => PreTime = Math.Max(PreTime, LocalTime + TimeOffset);

    /// <summary>
    /// Up to here everything has happened that the server decides by the time. It follows what the server has told and never runs ahead of
    /// a message that is still on its way, unless the server has been silent for a while.
    /// </summary>
    public long ConfirmedTime => LatestServerTime == 0 ? GetTime() : Math.Max(LatestServerTime, RunningTime - MaxServerSilence);

    /// <summary>Does something as at another time.</summary>
    public void RunAsOf(long time, Action work)
    {
        var before = TimeOverride;
        TimeOverride = time;
        try { work(); }
        finally { TimeOverride = before; }
    }

    /// <summary>Seconds since a time, never negative.</summary>
    public float CalcTimeElapsed(long startTime) => Math.Max(0, CalcTimeElapsed(startTime, GetTime()));

    /// <summary>Seconds until a time, never negative.</summary>
    public float CalTimeRemain(long endTime) => Math.Max(0, CalcTimeElapsed(GetTime(), endTime));

    /// <summary>Seconds from one time to another; negative when they are the other way round.</summary>
    public static float CalcTimeElapsed(long startTime, long endTime) => (endTime - startTime) / 1000f;

    /// <summary>
    /// Takes a time that the server sent. The clock moves a tenth of the way towards it, 50 ms at most; a reset takes it over.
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
        // The offset is to the time of day. What the machine has slept isn't part of it: the own clock catches up with that later.
        clockStart = null;
        (TimeOffset, PreTime) = (time - LocalTime, 0);
        mustReset = false;
    }
}
