using System.Globalization;
using Common;

namespace Tessel.Core;

/// <summary>
/// Calendar time in milliseconds since 1970, in UTC. It can be shifted forward to test what happens on other days. Offsets are the
/// difference between local time and UTC.
/// </summary>
public static class TimeUtil
{
    public const long ONE_SEC = 1000;
    public const long ONE_MIN = 60 * ONE_SEC;
    public const long ONE_HOUR = 60 * ONE_MIN;
    public const long ONE_DAY = 24 * ONE_HOUR;
    public const long ONE_WEEK = 7 * ONE_DAY;

    public const int ONE_SEC_IN_SECOND = 1;
    public const int ONE_MIN_IN_SECOND = 60;
    public const int ONE_HOUR_IN_SECOND = 3600;
    public const int ONE_DAY_IN_SECOND = 86400;
    public const int ONE_WEEK_IN_SECOND = 604800;

    /// <summary>Milliseconds from the year 1 to 1970.</summary>
    public const long EPOCH_MILLISECONDS = 62135596800000;

    /// <summary>Raised when the time has been shifted. Passes the time before and after the shift.</summary>
    public static event Action<long, long> OnShiftTimeChanged
    {
        add => Host.Current.CalendarShift.Changed += value;
        remove => Host.Current.CalendarShift.Changed -= value;
    }

    /// <summary>Milliseconds that are added to the current time.</summary>
    public static long ShiftTimeValue => Host.Current.CalendarShift.Value;

    /// <summary>Offset of the device's time zone.</summary>
    public static long LocalTimeZoneOffset => CalcLocalRawOffset();

    public static long GetTime() => Host.Current.Time.GetUtcNow().ToUnixTimeMilliseconds() + ShiftTimeValue;

    public static long GetTime(DateTime time) => GetTime(time, LocalTimeZoneOffset);

    public static long GetTime(DateTime time, long offset) =>
        CalcTotalMilliSeconds(time) - EPOCH_MILLISECONDS - (time.Kind == DateTimeKind.Utc ? 0 : offset);

    public static long GetTime(string text, string format) => GetTime(text, LocalTimeZoneOffset, format);

    /// <exception cref="FormatException">The text doesn't match the format.</exception>
    public static long GetTime(string text, long offset, string format) =>
        GetTime(DateTime.ParseExact(text, format, CultureInfo.InvariantCulture), offset);

    /// <summary>Milliseconds since the year 1.</summary>
    public static long CalcTotalMilliSeconds(DateTime time) => time.Ticks / TimeSpan.TicksPerMillisecond;

    public static long CalcLocalRawOffset() => (long)Host.Current.Time.GetLocalNow().Offset.TotalMilliseconds;

    public static int GetTimeInSecs() => GetTimeInSecs(GetTime());
    public static int GetTimeInSecs(long time) => (int)(time / ONE_SEC);
    public static long GetTimeBySecs(int seconds) => seconds * ONE_SEC;

    public static DateTime GetDateTime(long time) => GetDateTime(time, LocalTimeZoneOffset);
    public static DateTime GetDateTime(long time, long offset) => new((time + offset + EPOCH_MILLISECONDS) * TimeSpan.TicksPerMillisecond);

    public static string GetTimeDesc(string format) => GetTimeDesc(GetTime(), format);
    public static string GetTimeDesc(long time, string format) => GetTimeDesc(time, LocalTimeZoneOffset, format);
    public static string GetTimeDesc(long time, long offset, string format) =>
        GetDateTime(time, offset).ToString(format, CultureInfo.InvariantCulture);

    public static bool IsTheSameDay(long time1, long time2, long offset) =>
        GetDateTime(time1, offset).Date == GetDateTime(time2, offset).Date;

    public static bool IsTheSameMonth(long time1, long time2, long offset)
    {
        var (a, b) = (GetDateTime(time1, offset), GetDateTime(time2, offset));
        return (a.Year, a.Month) == (b.Year, b.Month);
    }

    /// <summary>Returns the time at which the current day began in local time, ignoring the shift.</summary>
    public static long GetTodayZeroTime() => GetTime(GetDateTime(GetTime() - ShiftTimeValue).Date);

    public static long GetTodayTime(int hour, int min, int sec) => GetTodayZeroTime() + hour * ONE_HOUR + min * ONE_MIN + sec * ONE_SEC;

    /// <summary>Shifts the current time. The shift can only be increased.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The value is smaller than the current shift.</exception>
    public static void SetShiftTimeValue(long value)
    {
        if (value < ShiftTimeValue) throw new ArgumentOutOfRangeException(nameof(value), "设置时间偏移时，不允许时间倒流");
        var previous = GetTime();
        Host.Current.CalendarShift.Value = value;
        Host.Current.CalendarShift.RaiseChanged(previous, GetTime());
    }
}
