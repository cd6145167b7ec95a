using Common;

namespace Client;

/// <summary>How long an action runs, by the clock of the match: one that is heard of late ends no later.</summary>
struct ActionTime(long startTime, float time)
{
    /// <summary>Whether the time is over; one below 0 never is.</summary>
    public readonly bool IsOver => time >= 0 && TimeManager.Instance.CalcTimeElapsed(startTime) >= time;
}

/// <summary>An action that lasts some seconds from the server's start.</summary>
public class TimedAction : BaseAction
{
    protected float myTime;
    protected long myStartTime;

    protected override void StartImpl()
    {
        var entity = (TimedActionEntity)myEntity;
        (myTime, myStartTime) = (entity.Time, entity.StartTime);
    }

    protected override void UpdateImpl()
    {
        if (new ActionTime(myStartTime, myTime).IsOver) myShouldEnd = true;
    }

    /// <summary>Lets the time run anew from now.</summary>
    protected void ResetTime() => myStartTime = TimeManager.Instance.GetTime();
}
