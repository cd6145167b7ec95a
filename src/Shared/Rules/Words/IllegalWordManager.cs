namespace Common;

/// <summary>The words that names and messages may not hold.</summary>
public sealed class IllegalWordManager : ConfigManager
{
    const string CsvFile = Const.CONFIG_PATH + "illegal_word.txt", HarmlessFile = Const.CONFIG_PATH + "harmless_word.txt";

    static readonly char[] illegalChars = [' ', '%', '\'', '"', ';'];

    readonly FTree ftree = new();

    public static IllegalWordManager Instance { get; } = new();

    protected override void Load()
    {
        foreach (var line in ResouceUtils.LoadLines(CsvFile)) ftree.InsertWord(line.Trim());
        foreach (var line in ResouceUtils.LoadLines(HarmlessFile)) ftree.Allow(line.Trim());
    }

    public bool IsValidWord(string? text) => ftree.Validate(text);

    /// <summary>Whether a nickname may be offered: it also has none of a few signs.</summary>
    public bool IsValidName(string name) => name.IndexOfAny(illegalChars) < 0 && IsValidWord(name);

    /// <summary>A text with a star for each letter of a forbidden word.</summary>
    public string FiltrateSensitiveWord(string? text) => ftree.Process(text ?? "");
}
