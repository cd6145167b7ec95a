using Common;

namespace Client;

/// <summary>How long an action runs, by the clock of the match: one that is heard of late ends no later.</summary>
/// <param name="Start">In milliseconds of that clock.</param>
public readonly record struct ActionTime(long Start, float Seconds)
{
    /// <summary>Whether the time is over; one below 0 never is.</summary>
    public bool IsOver => Seconds >= 0 && TimeManager.Instance.CalcTimeElapsed(Start) >= Seconds;
}

/// <summary>An action that lasts some seconds from the server's start.</summary>
public class TimedAction : BaseAction
{
    protected ActionTime myTime;

    protected override void StartImpl() => myTime = new(myEntity.StartTime, ((TimedActionEntity)myEntity).Time);
    protected override void UpdateImpl() => myShouldEnd |= myTime.IsOver;

    /// <summary>Lets the time run anew from now.</summary>
    protected void ResetTime() => myTime = myTime with { Start = TimeManager.Instance.GetTime() };
}
