using System.Globalization;
using System.Text;

namespace Common;

/// <summary>What can be seen of a text. Signs that show nothing could make two names look the same, or one like none.</summary>
public static class VisibleText
{
    /// <summary>Letters, marks and symbols that show nothing, though they count as such.</summary>
    const string Blank = "\u034F\u115F\u1160\u17B4\u17B5\u2800\u3164\uFFA0";

    /// <summary>Letters and signs as wide as Chinese ones stand so far behind the usual ones.</summary>
    const int Wide = '\uFF01' - '!';

    /// <summary>A text without the signs that show nothing. Its spaces stay.</summary>
    public static string Of(string text) => string.Concat(text.EnumerateRunes().Where(sign => Rune.IsWhiteSpace(sign) || IsSeen(sign)));

    /// <summary>Whether all of a name can be seen, but for single spaces between its words.</summary>
    public static bool IsName(string name) => name != "" && name == Spaced(Of(name));

    /// <summary>What two names share that look the same to somebody who doesn't look closely.</summary>
    public static string KeyOf(string name) =>
        string.Concat(Spaced(Of(name)).Select(letter => letter is >= '\uFF01' and <= '\uFF5E' ? (char)(letter - Wide) : letter)).ToLowerInvariant();

    static string Spaced(string text) => string.Join(' ', text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));

    static bool IsSeen(Rune sign) => sign.Value is not (>= 0xFE00 and <= 0xFE0F or >= 0x180B and <= 0x180F or >= 0xE0100 and <= 0xE01EF)
        && !(sign.IsBmp && Blank.Contains((char)sign.Value))
        && Rune.GetUnicodeCategory(sign) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.OtherNotAssigned or UnicodeCategory.PrivateUse);
}
