namespace Common;

public static partial class TextUtils
{
    /// <summary>
    /// Whether a player may call himself so, as far as that hangs on the name alone: it fits on the tag, and all of it can be seen.
    /// </summary>
    /// <returns>A code of <see cref="ErrCode"/>; 0 for a good name.</returns>
    public static int CheckName(string name)
    {
        if (CheckLength(name) is > 0 and var problem) return problem;
        return TextSanitizer.IsSanitized(name) && FontCoverage.Instance.CanDisplay(name) ? ErrCode.ERR_NONE : ErrCode.PLAYER_NAME_ILLEGAL;
    }

    /// <summary>Checks the length of a player's name, in which a Chinese character counts twice.</summary>
    /// <returns>A code of <see cref="ErrCode"/>; 0 for a good name.</returns>
    public static int CheckLength(string? name)
    {
        if (string.IsNullOrEmpty(name)) return ErrCode.PLAYER_NAME_EMPTY;
        var length = name.Sum(letter => letter > 127 ? 2 : 1);
        return length > Const.NAME_MAX_LENGTH ? ErrCode.PLAYER_NAME_TOO_LONG : ErrCode.ERR_NONE;
    }
}
