using Common;

namespace Client;

/// <summary>Names to offer to new players, in the game's language.</summary>
public sealed class NicknameManager : ConfigManager
{
    public static NicknameManager Instance { get; } = new();

    public List<string> Names { get; private set; } = [];

    protected override void Load()
    {
        IllegalWordManager.Instance.Init();
        // Many choose their language at the title, when the game has started already.
        SettingManager.Instance.OnSettingChanged += key => { if (key == SettingManager.LANGUAGE) Read(); };
        Read();
    }

    void Read() =>
        Names = [.. ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_{SettingManager.Instance.Language}.txt")
            .Where(name => TextUtils.CheckLength(name) == 0 && IllegalWordManager.Instance.IsValidName(name))];
}
