namespace Common;

/// <summary>The words that names must not contain.</summary>
public sealed partial class IllegalWordManager : ConfigManager
{
    public const string CsvFile = Const.CONFIG_PATH + "illegal_word.txt";

    static readonly char[] illegalChars = [' ', '%', '\'', '"', ';'];

    readonly FTree ftree = new();

    public static IllegalWordManager Instance { get; } = new();

    protected override void Load()
    {
        foreach (var line in ResouceUtils.LoadLines(CsvFile)) ftree.InsertWord(line.Trim());
    }

    public bool IsValidWord(string? text) => ftree.Validate(text);

    /// <summary>Whether a nickname can be suggested to a player. Besides forbidden words, it must not contain certain characters.</summary>
    public bool IsValidName(string name) => name.IndexOfAny(illegalChars) < 0 && IsValidWord(name);
}
