using Common;

namespace Client;

/// <summary>Names of the profile pictures that players can choose.</summary>
public sealed class PlayerIconManager : ConfigManager
{
    const string myFile = Const.CONFIG_PATH + "player_icon.txt";

    public static PlayerIconManager Instance { get; } = new();

    public string[] Names { get; private set; } = [];

    protected override void Load() => Names = [.. ResouceUtils.LoadLines(myFile)];
}
