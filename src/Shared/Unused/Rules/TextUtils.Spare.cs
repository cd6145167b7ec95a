using System.Globalization;

namespace Common;

public static partial class TextUtils
{
    public static string ArrayJoin<T>(T[] array, char separator) => string.Join(separator, array);

    /// <summary>Splits a string into numbers. Parts that aren't numbers become 0.</summary>
    public static int[] Split2Int(string content, char separator) =>
        [.. content.Split(separator).Select(piece => int.TryParse(piece, CultureInfo.InvariantCulture, out var number) ? number : 0)];
}
