namespace Common;

public static class TimeFormatUtil
{
    public const int HOUR = 3600;
    public const int MINUTE = 60;

    /// <summary>Seconds as a clock shows them, without the hours and minutes that are 0 in front.</summary>
    /// <param name="autoZero">Whether each part has two digits.</param>
    public static string Second2String(int seconds, bool autoZero)
    {
        var (hours, minutes) = (seconds / HOUR, seconds / MINUTE % MINUTE);
        ReadOnlySpan<int> parts = hours != 0 ? [hours, minutes, seconds % MINUTE] : minutes != 0 ? [minutes, seconds % MINUTE] : [seconds % MINUTE];
        var format = autoZero ? "00" : "0";
        return string.Join(':', parts.ToArray().Select(part => part.ToString(format)));
    }
}
