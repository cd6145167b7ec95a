using System.Globalization;
using System.Text;

namespace Common;

/// <summary>
/// Removes invisible characters, which can make two names look the same or a name look empty. Also recognises names that look alike.
/// </summary>
public static class TextSanitizer
{
    /// <summary>Invisible characters that Unicode classifies as letters or symbols.</summary>
    const string InvisibleCharacters = "\u115F\u1160\u2800\u3164\uFFA0";

    /// <summary>
    /// The offset in Unicode from ASCII characters to their full-width variants, which are as wide as Chinese characters.
    /// </summary>
    const int FullWidthOffset = '\uFF01' - '!';

    /// <summary>Cyrillic and Greek letters, and the Latin letters that they look like, in the same order.</summary>
    const string
        LookalikeCharacters = "АВЕКМНОРСТУХЁаеорсухёΑΒΕΖΗΙΚΜΝΟΡΤΥΧικνορυχ",
        LatinEquivalents = "ABEKMHOPCTYXËaeopcyxëABEZHIKMNOPTYXikvopux";

    /// <summary>
    /// Removes invisible characters and line breaks, and reduces white space to single spaces. Otherwise, a player could add a second line
    /// to a chat message that looks like a message from another player.
    /// </summary>
    public static string Sanitize(string text)
    {
        var visibleText = string.Concat(text.EnumerateRunes().Where(rune => Rune.IsWhiteSpace(rune) || IsVisible(rune)));
        return string.Join(' ', visibleText.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));
    }

    /// <summary>Whether a name consists only of visible characters and single spaces between its words.</summary>
    public static bool IsSanitized(string name) => name != "" && name == Sanitize(name);

    /// <summary>
    /// Returns how a name looks at a quick glance, for <see cref="AreConfusable(string, string)"/>. For example, a capital I after a
    /// lower-case letter looks like a lower-case l.
    /// </summary>
    public static string GetSkeleton(string name)
    {
        var skeleton = Sanitize(name).Select(ToLatin).ToArray();
        for (var i = 1; i < skeleton.Length; i++)
            if (skeleton[i] == 'I' && char.IsLower(skeleton[i - 1])) skeleton[i] = 'l';
        return new(skeleton);
    }

    /// <summary>
    /// Whether two names, both processed by <see cref="GetSkeleton"/>, can be mistaken for each other: Bill and BILL or BiII, but not Ila
    /// and Lia.
    /// </summary>
    public static bool AreConfusable(string name, string other)
    {
        if (name.Length != other.Length) return false;
        for (var i = 0; i < name.Length; i++)
            if (!AreConfusable(name[i], other[i])) return false;
        return true;
    }

    static bool AreConfusable(char character, char other) =>
        char.ToLowerInvariant(character) == char.ToLowerInvariant(other) || character is 'I' or 'l' && other is 'I' or 'l';

    static char ToLatin(char character) => character switch
    {
        >= '\uFF01' and <= '\uFF5E' => ToLatin((char)(character - FullWidthOffset)),
        '1' or '|' => 'l',
        '0' => 'o',
        _ => LookalikeCharacters.IndexOf(character) is >= 0 and var index ? LatinEquivalents[index] : character,
    };

    /// <summary>Whether a character is drawn. Combining marks aren't, but letters that already include an accent are.</summary>
    static bool IsVisible(Rune rune)
    {
        if (rune.IsBmp && InvisibleCharacters.Contains((char)rune.Value)) return false;
        return Rune.GetUnicodeCategory(rune) is not (
            UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.OtherNotAssigned or UnicodeCategory.PrivateUse
            or UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark);
    }
}
