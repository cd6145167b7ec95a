using System.Globalization;

namespace Common;

public static class TextUtils
{
    /// <summary>Checks the length of a player's name, in which a Chinese character counts twice.</summary>
    /// <returns>A code of <see cref="ErrCode"/>; 0 for a good name.</returns>
    public static int CheckLength(string? name) =>
        string.IsNullOrEmpty(name) ? ErrCode.PLAYER_NAME_EMPTY
        : name.Sum(letter => letter > 127 ? 2 : 1) > Const.NAME_MAX_LENGTH ? ErrCode.PLAYER_NAME_TOO_LONG
        : ErrCode.ERR_NONE;

    public static string ArrayJoin<T>(T[] array, char separator) => string.Join(separator, array);

    /// <summary>The numbers of a text; a piece that is no number gives 0.</summary>
    public static int[] Split2Int(string content, char separator) =>
        [.. content.Split(separator).Select(piece => int.TryParse(piece, CultureInfo.InvariantCulture, out var number) ? number : 0)];
}
