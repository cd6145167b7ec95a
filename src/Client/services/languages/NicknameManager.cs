using Common;

namespace Client;

/// <summary>Names to offer to new players, in the language that is set when the game starts.</summary>
public sealed class NicknameManager : ConfigManager
{
    public static NicknameManager Instance { get; } = new();

    public List<string> Names { get; } = [];

    protected override void Load()
    {
        IllegalWordManager.Instance.Init();
        foreach (var name in ResouceUtils.LoadLines($"{Const.CONFIG_PATH}nickname_{SettingManager.Instance.Language}.txt"))
            if (TextUtils.CheckLength(name) == 0 && IllegalWordManager.Instance.IsValidName(name)) Names.Add(name);
    }
}
