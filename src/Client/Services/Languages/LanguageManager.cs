using System.Reflection;
using Common;

namespace Client;

/// <summary>
/// Every text that players see, by key. All languages are loaded, so that a change of the setting shows with the next look-up. What has no
/// text shows its key.
/// </summary>
public sealed class LanguageManager
{
    const string ListFile = Const.CONFIG_PATH + "language_list.csv";

    static readonly string[] tables =
        ["text_game", "text_common", "text_window", "text_message", "text_name", "text_other", "text_error"];

    public static LanguageManager Instance { get; } = new();

    /// <summary>The texts of a key by language.</summary>
    public Dictionary<string, CsvRow> Dict { get; } = [];

    /// <summary>The languages by code, with the names that they have for themselves.</summary>
    public Dictionary<string, CsvRow> LanguageDict { get; private set; } = [];

    /// <summary>The names of the result codes, which are the keys of their texts.</summary>
    public Dictionary<int, string> ErrorCodeDict { get; } = typeof(ErrCode)
        .GetFields(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly)
        .ToDictionary(field => (int)field.GetRawConstantValue()!, field => field.Name);

    /// <exception cref="ConfigException">Files are missing or hold something wrong; all that is right has been read.</exception>
    public void Init()
    {
        Host.Current.GetText = GetText;
        Dict.Clear();
        ConfigException.Collect([
            .. tables.Select<string, Action>(table => () => CsvUtils.Read($"{Const.CONFIG_PATH}{table}.csv", Add)),
            () => LanguageDict = CsvUtils.OpenCSV<string>(ListFile, "language"),
        ]);
        // The preferences may name one that the game had once, or never.
        if (!LanguageDict.ContainsKey(SettingManager.Instance.Language)) SettingManager.Instance.Language = DeviceLanguage;
    }

    /// <summary>The device's language, as far as the game has it.</summary>
    public static string DeviceLanguage => DeviceManager.GetLanguage() == "zh" ? "zh_CN" : "en_US";

    public string GetText([TextKey] string? key) => GetText(key, SettingManager.Instance.Language);

    public string GetText([TextKey] string? key, string language) => GetTextOrNull(key, language) ?? key ?? "";

    /// <summary>A text with values in its places {0}, {1} ...</summary>
    public string FormatText([TextKey] string? key, params ReadOnlySpan<object?> values) => string.Format(GetText(key), values);

    /// <summary>Like <see cref="GetText(string?)"/>, but none for a key that no table has.</summary>
    public string? GetTextOrNull([TextKey] string? key) => GetTextOrNull(key, SettingManager.Instance.Language);

    public string? GetTextOrNull([TextKey] string? key, string language)
    {
        if (string.IsNullOrEmpty(key) || !Dict.TryGetValue(key, out var texts)) return null;
        return texts.GetValueOrDefault(language) as string ?? key;
    }

    /// <summary>What a result code means to the player.</summary>
    /// <param name="args">Take the places {0}, {1} ... of the text. One with more places than that is given as it stands.</param>
    public string GetErrText(int code, params string[] args)
    {
        var text = GetText(ErrorCodeDict.GetValueOrDefault(code, $"err_{code}"));
        try
        {
            return string.Format(text, args);
        }
        catch (FormatException)
        {
            return text;
        }
    }

    public List<string> GetLanguageList() => [.. LanguageDict.Keys];

    /// <summary>The text of an enumeration's member.</summary>
    public string GetEnumName(Enum value) => GetText($"{value.GetType().Name}.{value}");

    void Add(CsvRow row)
    {
        row.Table.AcceptsAllColumns = true;
        foreach (var (language, text) in row.ToList())
            if (text is string written)
                row[language] = written.Replace("\\n", "\n");
        row.AddTo(Dict, "key", row.Get<string>("key").TrimEnd(), row);
    }
}
