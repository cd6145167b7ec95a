using System.Globalization;

namespace Common;

/// <summary>How often a point in time comes back.</summary>
public enum ScheduleRule { InHour, InDay, FixedTime }

/// <summary>A point in time that may come back; the parts that its rule doesn't need are those of the running period.</summary>
public sealed class ScheduleDate
{
    public ScheduleRule Rule;
    public int Year, Month, Day, Hour, Minute;

    /// <param name="text">Year, month, day, hour and minute, such as "0 0 0 6 0" for each morning at six.</param>
    /// <exception cref="FormatException">The text doesn't hold five numbers.</exception>
    public ScheduleDate(ScheduleRule rule, string text)
    {
        Rule = rule;
        if (text.Split(' ') is not [var year, var month, var day, var hour, var minute])
            throw new FormatException($"\"{text}\" is no schedule: it takes year, month, day, hour and minute.");
        (Year, Month, Day, Hour, Minute) = (Number(year), Number(month), Number(day), Number(hour), Number(minute));

        static int Number(string part) => int.Parse(part, CultureInfo.InvariantCulture);
    }

    /// <summary>The point in the period that the parts name.</summary>
    public DateTime Time => new(Year, Month, Day, Hour, Minute, 0);
}
