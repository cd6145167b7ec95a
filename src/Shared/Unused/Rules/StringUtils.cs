using System.Globalization;

namespace Common;

public static class StringUtils
{
    /// <summary>A text as a value: a member of an enumeration by its name or number, or any simple type.</summary>
    /// <exception cref="FormatException">The text is no such value.</exception>
    public static T Parse<T>(string text) => (T)(typeof(T).IsEnum
        ? Enum.Parse(typeof(T), text)
        : Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture));
}
