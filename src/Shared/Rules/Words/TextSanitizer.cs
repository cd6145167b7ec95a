using System.Globalization;
using System.Text;

namespace Common;

/// <summary>What can be seen of a text. Signs that show nothing could make two names look the same, or one like none.</summary>
public static class TextSanitizer
{
    /// <summary>Letters and symbols that show nothing, though they count as such.</summary>
    const string InvisibleCharacters = "\u115F\u1160\u2800\u3164\uFFA0";

    /// <summary>Letters and signs as wide as Chinese ones stand so far behind the usual ones.</summary>
    const int FullWidthOffset = '\uFF01' - '!';

    /// <summary>Russian and Greek letters that look like Latin ones, and these.</summary>
    const string
        LookalikeCharacters = "АВЕКМНОРСТУХЁаеорсухёΑΒΕΖΗΙΚΜΝΟΡΤΥΧικνορυχ",
        LatinEquivalents = "ABEKMHOPCTYXËaeopcyxëABEZHIKMNOPTYXikvopux";

    /// <summary>
    /// A text without the signs that show nothing, in one line with single spaces: whoever began another line in a chat could put words
    /// into somebody else's mouth.
    /// </summary>
    public static string Sanitize(string text)
    {
        var seen = string.Concat(text.EnumerateRunes().Where(sign => Rune.IsWhiteSpace(sign) || IsVisible(sign)));
        return string.Join(' ', seen.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
    }

    /// <summary>Whether all of a name can be seen, but for single spaces between its words.</summary>
    public static bool IsSanitized(string name) => name != "" && name == Sanitize(name);

    /// <summary>
    /// A name as one sees it who doesn't look closely, for <see cref="AreConfusable"/>. A capital I behind a small letter reads as a small l.
    /// </summary>
    public static string GetSkeleton(string name)
    {
        var look = Sanitize(name).Select(ToLatin).ToArray();
        for (var i = 1; i < look.Length; i++)
            if (look[i] == 'I' && char.IsLower(look[i - 1])) look[i] = 'l';
        return new(look);
    }

    /// <summary>
    /// Whether two names, as <see cref="GetSkeleton"/> gives them, can be taken for each other: Bill for BILL or BiII, but not Ila for Lia.
    /// </summary>
    public static bool AreConfusable(string name, string other)
    {
        if (name.Length != other.Length) return false;
        for (var i = 0; i < name.Length; i++)
            if (!AreConfusable(name[i], other[i])) return false;
        return true;
    }

    static bool AreConfusable(char letter, char other) =>
        char.ToLowerInvariant(letter) == char.ToLowerInvariant(other) || letter is 'I' or 'l' && other is 'I' or 'l';

    static char ToLatin(char letter) => letter switch
    {
        >= '\uFF01' and <= '\uFF5E' => ToLatin((char)(letter - FullWidthOffset)),
        '1' or '|' => 'l',
        '0' => 'o',
        _ => LookalikeCharacters.IndexOf(letter) is >= 0 and var index ? LatinEquivalents[index] : letter,
    };

    /// <summary>Marks over letters aren't drawn, but for those that are one sign with their letter.</summary>
    static bool IsVisible(Rune sign)
    {
        if (sign.IsBmp && InvisibleCharacters.Contains((char)sign.Value)) return false;
        return Rune.GetUnicodeCategory(sign) is not (
            UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.OtherNotAssigned or UnicodeCategory.PrivateUse
            or UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark);
    }
}
