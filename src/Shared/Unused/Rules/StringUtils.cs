using System.Globalization;

namespace Common;

public static class StringUtils
{
    /// <summary>Converts a string to a simple type or to an enum member, which can be given by name or number.</summary>
    /// <exception cref="FormatException">The string has the wrong format for the type.</exception>
    /// <exception cref="ArgumentException">The enum has no member of that name.</exception>
    public static T Parse<T>(string text) => (T)(typeof(T).IsEnum
        ? Enum.Parse(typeof(T), text)
        : Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture));
}
