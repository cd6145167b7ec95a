using Common;

namespace Client;

/// <summary>Name suggestions for new players, in the language in which the game has started.</summary>
public sealed class NicknameManager : ConfigManager
{
    public static NicknameManager Instance { get; } = new();

    public List<string> Names { get; private set; } = [];

    protected override void Load() =>
        Names = [.. ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_{SettingManager.Instance.Language}.txt")
            .Where(name => TextUtils.CheckLength(name) == 0 && IllegalWordManager.Instance.IsValidName(name))];
}
