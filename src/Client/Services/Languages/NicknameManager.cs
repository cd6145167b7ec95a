using Common;

namespace Client;

/// <summary>Name suggestions for new players, in the game's language.</summary>
public sealed class NicknameManager : ConfigManager
{
    /// <summary>Contains all languages, because many players choose theirs on the title screen, after the tables are loaded.</summary>
    readonly Dictionary<string, List<string>> namesByLanguage = [];

    public static NicknameManager Instance { get; } = new();

    public List<string> Names => namesByLanguage.GetValueOrDefault(SettingManager.Instance.Language, []);

    protected override void Load()
    {
        IllegalWordManager.Instance.Init();
        ConfigException.Collect(LanguageManager.Instance.GetLanguageList(), Read);
    }

    void Read(string language) =>
        namesByLanguage[language] = [.. ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_{language}.txt")
            .Where(name => TextUtils.CheckLength(name) == 0 && IllegalWordManager.Instance.IsValidName(name))];
}
