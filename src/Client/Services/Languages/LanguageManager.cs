using System.Reflection;
using Common;

namespace Client;

/// <summary>
/// All texts that players see, by key. Every language is loaded, so a changed language setting takes effect with the next lookup. If a key
/// has no text, the key itself is shown.
/// </summary>
public sealed class LanguageManager
{
    const string ListFile = Const.CONFIG_PATH + "language_list.csv";

    static readonly string[] tables =
        ["text_game", "text_common", "text_window", "text_message", "text_name", "text_other", "text_error"];

    public static LanguageManager Instance { get; } = new();

    /// <summary>The texts of all languages, by key.</summary>
    public Dictionary<string, CsvRow> Dict { get; } = [];

    /// <summary>The available languages by code. Each row contains the language's native name.</summary>
    public Dictionary<string, CsvRow> LanguageDict { get; private set; } = [];

    /// <summary>The names of the result codes, which are also the keys of their texts.</summary>
    public Dictionary<int, string> ErrorCodeDict { get; } = typeof(ErrCode)
        .GetFields(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly)
        .ToDictionary(field => (int)field.GetRawConstantValue()!, field => field.Name);

    /// <exception cref="ConfigException">Files are missing or contain errors. All valid rows have been loaded.</exception>
    public void Init()
    {
        Host.Current.GetText = GetText;
        Dict.Clear();
        ConfigException.Collect([
            .. tables.Select<string, Action>(table => () => CsvUtils.Read($"{Const.CONFIG_PATH}{table}.csv", Add)),
            () => LanguageDict = CsvUtils.OpenCSV<string>(ListFile, "language"),
        ]);
        // If the saved language no longer exists, use the device's language.
        if (!LanguageDict.ContainsKey(SettingManager.Instance.Language)) SettingManager.Instance.Language = DeviceLanguage;
    }

    /// <summary>The game language that fits the device: Chinese if the device uses it, English otherwise.</summary>
    public static string DeviceLanguage => DeviceManager.GetLanguage() == "zh" ? "zh_CN" : "en_US";

    public string GetText([TextKey] string? key) => GetText(key, SettingManager.Instance.Language);

    public string GetText([TextKey] string? key, string language) => GetTextOrNull(key, language) ?? key ?? "";

    /// <summary>Returns a text in which the placeholders {0}, {1} ... are replaced by values.</summary>
    public string FormatText([TextKey] string? key, params ReadOnlySpan<object?> values) => string.Format(GetText(key), values);

    /// <summary>Like <see cref="GetText(string?)"/>, but returns null if no table contains the key.</summary>
    public string? GetTextOrNull([TextKey] string? key) => GetTextOrNull(key, SettingManager.Instance.Language);

    public string? GetTextOrNull([TextKey] string? key, string language)
    {
        if (string.IsNullOrEmpty(key) || !Dict.TryGetValue(key, out var texts)) return null;
        return texts.GetValueOrDefault(language) as string ?? key;
    }

    /// <summary>Returns the message that players see for a result code.</summary>
    /// <param name="args">
    /// Values for the placeholders {0}, {1} ... of the text. A text with more placeholders than values is returned unformatted.
    /// </param>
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

    /// <summary>Returns the text for a member of an enum.</summary>
    public string GetEnumName(Enum value) => GetText($"{value.GetType().Name}.{value}");

    void Add(CsvRow row)
    {
        row.Table.AcceptsAllColumns = true;
        foreach (var (language, text) in row.ToList())
            if (text is string translation)
                row[language] = translation.Replace("\\n", "\n");
        row.AddTo(Dict, "key", row.Get<string>("key").TrimEnd(), row);
    }
}
