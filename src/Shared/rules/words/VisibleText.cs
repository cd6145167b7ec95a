using System.Globalization;
using System.Text;

namespace Common;

/// <summary>What can be seen of a text. Signs that show nothing could make two names look the same, or one like none.</summary>
public static class VisibleText
{
    /// <summary>Letters and symbols that show nothing, though they count as such.</summary>
    const string Blank = "\u115F\u1160\u2800\u3164\uFFA0";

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

    /// <summary>Marks over letters aren't drawn, but for those that are one sign with their letter.</summary>
    static bool IsSeen(Rune sign) => !(sign.IsBmp && Blank.Contains((char)sign.Value)) && Rune.GetUnicodeCategory(sign) is not (
        UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.OtherNotAssigned or UnicodeCategory.PrivateUse
        or UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark);
}
