namespace Base;

/// <summary>
/// A clock that stands still until code advances it, so that simulating an hour of play takes only as long as computing it.
/// </summary>
public sealed class ManualClock(DateTimeOffset start) : TimeProvider
{
    long elapsedTicks;

    public ManualClock() : this(new DateTimeOffset(2030, 1, 1, 12, 0, 0, TimeSpan.Zero)) { }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    public override long GetTimestamp() => Interlocked.Read(ref elapsedTicks);
    public override DateTimeOffset GetUtcNow() => start + new TimeSpan(GetTimestamp());

    /// <summary>Changes the time of day, as if the user had set the system clock. Timestamps aren't affected.</summary>
    public void Set(DateTimeOffset now) => start = now - new TimeSpan(GetTimestamp());

    public void Advance(TimeSpan by) => Interlocked.Add(ref elapsedTicks, by.Ticks);
    public void Advance(double seconds) => Advance(TimeSpan.FromSeconds(seconds));
}
