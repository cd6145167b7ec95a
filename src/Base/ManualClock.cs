namespace Base;

/// <summary>A clock that stands still until it is turned by hand: an hour of play passes as fast as it is computed.</summary>
public sealed class ManualClock(DateTimeOffset start) : TimeProvider
{
    long passed;

    public ManualClock() : this(new DateTimeOffset(2030, 1, 1, 12, 0, 0, TimeSpan.Zero)) { }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    public override long GetTimestamp() => Interlocked.Read(ref passed);
    public override DateTimeOffset GetUtcNow() => start + new TimeSpan(GetTimestamp());

    /// <summary>Somebody sets the time of day. What has passed stays the same.</summary>
    public void Set(DateTimeOffset now) => start = now - new TimeSpan(GetTimestamp());

    public void Turn(TimeSpan by) => Interlocked.Add(ref passed, by.Ticks);
    public void Turn(double seconds) => Turn(TimeSpan.FromSeconds(seconds));
}
