using System.Globalization;

namespace Common;

/// <summary>Whether a scheduled time recurs every hour, every day or never.</summary>
public enum ScheduleRule { InHour, InDay, FixedTime }

/// <summary>A scheduled time, which may recur. Parts that its rule doesn't need are taken from the current hour or day.</summary>
public sealed class ScheduleDate
{
    public ScheduleRule Rule;
    public int Year, Month, Day, Hour, Minute;

    /// <param name="text">Year, month, day, hour and minute, such as "0 0 0 6 0" for six o'clock every morning.</param>
    /// <exception cref="FormatException">The text doesn't consist of five numbers.</exception>
    public ScheduleDate(ScheduleRule rule, string text)
    {
        Rule = rule;
        if (text.Split(' ') is not [var year, var month, var day, var hour, var minute])
            throw new FormatException($"\"{text}\" is not a schedule: it needs year, month, day, hour and minute.");
        (Year, Month, Day, Hour, Minute) = (Number(year), Number(month), Number(day), Number(hour), Number(minute));

        static int Number(string part) => int.Parse(part, CultureInfo.InvariantCulture);
    }

    /// <summary>The scheduled time in the hour or day that the parts specify.</summary>
    public DateTime Time => new(Year, Month, Day, Hour, Minute, 0);
}
