namespace Common;

/// <summary>The milliseconds by which the calendar time is ahead of the device's clock.</summary>
public sealed class TimeShift
{
    public long Value { get; set; }

    /// <summary>Raised with the calendar time before and after a change.</summary>
    public event Action<long, long>? Changed;

    public void RaiseChanged(long previous, long current) => Changed?.Invoke(previous, current);
}
