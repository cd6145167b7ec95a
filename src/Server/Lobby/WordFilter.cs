using System.Text.RegularExpressions;
using Common;

namespace Server;

/// <summary>
/// Finds forbidden words in names and chat messages, in upper and lower case. Some words are allowed although they contain a forbidden one,
/// such as the name Nazia.
/// </summary>
sealed partial class WordFilter
{
    readonly FTree forbiddenWords = new();
    readonly HashSet<string> allowedWords = [.. ReadWords(Const.CONFIG_PATH + "harmless_word.txt")];

    public WordFilter()
    {
        foreach (var word in ReadWords(IllegalWordManager.CsvFile)) forbiddenWords.InsertWord(word);
    }

    public bool IsValid(string text) => forbiddenWords.Validate(Normalize(text));

    /// <summary>Masks all forbidden words in a text with asterisks.</summary>
    public string Mask(string text)
    {
        var masked = forbiddenWords.Process(Normalize(text));
        return string.Concat(text.Select((character, i) => masked[i] == '*' ? '*' : character));
    }

    /// <summary>Converts a text to lower case and blanks out allowed words. Its length stays the same.</summary>
    string Normalize(string text) => LatinWordRegex().Replace(
        text.ToLowerInvariant(), word => allowedWords.Contains(word.Value) ? new string(' ', word.Length) : word.Value);

    static IEnumerable<string> ReadWords(string file) => ResouceUtils.LoadLines(file).Select(line => line.Trim().ToLowerInvariant());

    [GeneratedRegex("[a-z]+")]
    private static partial Regex LatinWordRegex();
}
