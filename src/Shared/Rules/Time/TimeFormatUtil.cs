namespace Common;

public static class TimeFormatUtil
{
    public const int HOUR = 3600;
    public const int MINUTE = 60;

    /// <summary>Formats seconds as hours, minutes and seconds, such as 1:05:30. Leading parts that are 0 are left out.</summary>
    /// <param name="autoZero">Whether all parts have two digits.</param>
    public static string Second2String(int seconds, bool autoZero)
    {
        int[] parts = (seconds / HOUR, seconds / MINUTE % MINUTE, seconds % MINUTE) switch
        {
            (0, 0, var rest) => [rest],
            (0, var minutes, var rest) => [minutes, rest],
            var (hours, minutes, rest) => [hours, minutes, rest],
        };
        var format = autoZero ? "00" : "0";
        return string.Join(':', parts.Select(part => part.ToString(format)));
    }
}
