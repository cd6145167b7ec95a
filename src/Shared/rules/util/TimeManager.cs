namespace Common;

/// <summary>
/// The clock of a match in milliseconds: the own clock with an offset that follows the server's. It never runs
/// backwards, except after a reset.
/// </summary>
public sealed class TimeManager(Host host)
{
    const float LongestGap = 0.2f;
    const long LargestStep = 50;

    /// <summary>The clock of this thread's host.</summary>
    public static TimeManager Instance => Host.Current.Clock;

    /// <summary>What is added to the own clock.</summary>
    public long TimeOffset { get; private set; }

    /// <summary>The last time given out.</summary>
    public long PreTime { get; private set; }

    long LocalTime => host.Time.GetUtcNow().ToUnixTimeMilliseconds();

    public long GetTime() => PreTime = Math.Max(PreTime, LocalTime + TimeOffset);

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
        if (host.LastDeltaTime > LongestGap) return;
        var difference = time - LocalTime;
        if (reset) (TimeOffset, PreTime) = (difference, 0);
        else TimeOffset += Math.Clamp((long)((difference - TimeOffset) * 0.1), -LargestStep, LargestStep);
    }
}
