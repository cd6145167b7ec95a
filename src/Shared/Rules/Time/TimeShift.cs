namespace Common;

/// <summary>Milliseconds by which calendar time runs ahead of the device's clock.</summary>
public sealed class TimeShift
{
    public long Value { get; set; }

    /// <summary>The time before and after a change.</summary>
    public event Action<long, long>? Changed;

    public void RaiseChanged(long previous, long current) => Changed?.Invoke(previous, current);
}
