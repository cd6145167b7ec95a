namespace Common;

/// <summary>Calculates when scheduled times recur, in local time and in whole minutes.</summary>
public sealed class ScheduleManager
{
    static readonly DateTime BaseDate = new(2000, 1, 1);

    public static ScheduleManager Instance { get; } = new();

    static DateTime Now => Host.Current.Time.GetLocalNow().DateTime;

    public long CalcTotalMinutes(DateTime time) => (time - BaseDate).Ticks / TimeSpan.TicksPerMinute;

    public long CalcMinuteElapsed(DateTime time1, DateTime time2) => CalcTotalMinutes(time1) - CalcTotalMinutes(time2);

    /// <summary>Moves a schedule to the hour or day of a given time.</summary>
    public void CalcSchedule(ScheduleDate schedule, DateTime now)
    {
        if (schedule.Rule == ScheduleRule.FixedTime) return;
        (schedule.Year, schedule.Month, schedule.Day) = (now.Year, now.Month, now.Day);
        if (schedule.Rule == ScheduleRule.InHour) schedule.Hour = now.Hour;
    }

    /// <summary>Returns the first scheduled time after a given time. A time in the same minute counts as well.</summary>
    public DateTime CalcNextScheduleTime(ScheduleDate schedule, DateTime lastTime)
    {
        CalcSchedule(schedule, lastTime);
        var point = schedule.Time;
        return CalcMinuteElapsed(point, lastTime) >= 0 ? point : point.AddMinutes(GetPeriodMinutes(schedule.Rule));
    }

    /// <summary>Returns the minutes until the next scheduled time; negative if a time that doesn't recur has passed.</summary>
    public long CalcNextScheduleMinutes(ScheduleDate schedule)
    {
        var now = Now;
        return CalcMinuteElapsed(CalcNextScheduleTime(schedule, now), now);
    }

    /// <summary>Returns the minutes since the scheduled time in the current hour or day; negative if it is still to come.</summary>
    public long CalcTimeElapsed(ScheduleDate schedule)
    {
        var now = Now;
        CalcSchedule(schedule, now);
        return CalcMinuteElapsed(now, schedule.Time);
    }

    /// <summary>Returns how many scheduled times there are from a given time until now, both included.</summary>
    public int CalcScheduleTimesElapsed(ScheduleDate schedule, DateTime lastTime)
    {
        var now = Now;
        var next = CalcTotalMinutes(CalcNextScheduleTime(schedule, now));
        var (first, last) = (CalcTotalMinutes(lastTime), CalcTotalMinutes(now));
        if (schedule.Rule == ScheduleRule.FixedTime) return first <= next && next <= last ? 1 : 0;
        var points = (int)((next - first) / GetPeriodMinutes(schedule.Rule));
        return next == first || next == last ? points + 1 : points;
    }

    /// <summary>Returns the minutes between two scheduled times.</summary>
    static int GetPeriodMinutes(ScheduleRule rule) => rule switch { ScheduleRule.InHour => 60, ScheduleRule.InDay => 1440, _ => 0 };
}
