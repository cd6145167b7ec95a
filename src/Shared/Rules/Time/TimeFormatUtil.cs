namespace Common;

public static class TimeFormatUtil
{
    public const int HOUR = 3600;
    public const int MINUTE = 60;

    /// <summary>Seconds as a clock shows them, without the hours and minutes that are 0 in front.</summary>
    /// <param name="autoZero">Whether each part has two digits.</param>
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
