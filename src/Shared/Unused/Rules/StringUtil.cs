using System.Text.RegularExpressions;

namespace Tessel.Core;

public static partial class StringUtil
{
    const string ChineseNumbers = "零一二三四五六七八九十";

    [GeneratedRegex("^(0|86|17951)?(13[0-9]|15[012356789]|17[678]|18[0-9]|14[57])[0-9]{8}$")]
    private static partial Regex PhoneNumber();

    [GeneratedRegex(
        @"\b(and|or|exec|execute|insert|select|delete|update|alter|create|drop|count|'|\*|chr|char|asc|mid|substring|master|truncate|"
        + @"declare|xp_cmdshell|restore|backup|net +user|net +localgroup +administrators)\b", RegexOptions.IgnoreCase)]
    private static partial Regex SqlWords();

    /// <summary>Joins strings. Returns null for an empty collection.</summary>
    public static string? ImplodeString(ICollection<string?>? texts, string? separator) =>
        texts is not { Count: > 0 } ? null : string.Join(separator, texts);

    /// <summary>Splits a string at a separator, which is a semicolon by default. Returns null for an empty string.</summary>
    public static string[]? ExplodeString(string? text, string? separator = null) =>
        string.IsNullOrEmpty(text) ? null : text.Split(separator ?? ";");

    public static string GetRepeatString(string text, int times) => string.Concat(Enumerable.Repeat(text, Math.Max(0, times)));

    /// <summary>
    /// Puts SQL keywords in square brackets, for display only. This doesn't make a string safe for a query: use parameters for that.
    /// </summary>
    public static string? StripSQLInjection(string? text) => text == null ? null : SqlWords().Replace(text, "[$0]");

    /// <summary>Returns the display width of a string. Characters outside ASCII count twice.</summary>
    public static int GetStringLength(string text) => text.Sum(character => character < 128 ? 1 : 2);

    public static bool IsCellPhoneNumber(string? text) => text is { Length: 11 } && PhoneNumber().IsMatch(text);

    /// <summary>Returns a phone number with its middle digits hidden, or null if the string isn't 11 characters long.</summary>
    public static string? GetVagueCellPhoneNumber(string? text) => text is { Length: 11 } ? $"{text[..3]}****{text[^4..]}" : null;

    public static bool IsCheckNumber(string? text) => text is { Length: 6 } && text.All(char.IsAsciiDigit);

    /// <summary>Hides the middle digits of a phone number. Other strings are returned unchanged.</summary>
    public static string? PhoneEncrypt(string? text) => IsCellPhoneNumber(text) ? GetVagueCellPhoneNumber(text) : text;

    /// <summary>Returns the Chinese numeral for a number from 0 to 10. All other numbers return the numeral for 0.</summary>
    public static string GetChineseNum(int number) => ChineseNumbers[number is >= 0 and <= 10 ? number : 0].ToString();
}
