namespace Common;

public static partial class TextUtils
{
    /// <summary>
    /// Checks a player's name without comparing it with other names: it must fit on the name tag and be completely visible.
    /// </summary>
    /// <returns>A code of <see cref="ErrCode"/>; 0 for a valid name.</returns>
    public static int CheckName(string name)
    {
        if (CheckLength(name) is > 0 and var problem) return problem;
        return TextSanitizer.IsSanitized(name) && FontCoverage.Instance.CanDisplay(name) ? ErrCode.ERR_NONE : ErrCode.PLAYER_NAME_ILLEGAL;
    }

    /// <summary>Checks the length of a player's name. Characters outside ASCII, such as Chinese ones, count twice.</summary>
    /// <returns>A code of <see cref="ErrCode"/>; 0 for a valid name.</returns>
    public static int CheckLength(string? name)
    {
        if (string.IsNullOrEmpty(name)) return ErrCode.PLAYER_NAME_EMPTY;
        var length = name.Sum(character => character > 127 ? 2 : 1);
        return length > Const.NAME_MAX_LENGTH ? ErrCode.PLAYER_NAME_TOO_LONG : ErrCode.ERR_NONE;
    }
}
