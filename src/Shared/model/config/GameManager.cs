namespace Common;

/// <summary>The catalogue of modes. It is filled once and then only read.</summary>
public sealed class GameManager : Catalogue
{
    public const string Folder = Const.CONFIG_PATH + "Game/";

    public static GameManager Instance { get; } = new();

    public Dictionary<int, GameInfo> GameInfoDict { get; } = [];
    /// <summary>The terrain of the modes that have one, by their class ids.</summary>
    public Dictionary<int, GameGridTerrainInfo> GameGridTerrainInfoDict { get; } = [];

    public GameInfo? GetGameInfo(int classId) => GameInfoDict.GetValueOrDefault(classId);

    public GameGridTerrainInfo? GetGameGridTerrainInfo(int classId) => GameGridTerrainInfoDict.GetValueOrDefault(classId);

    // waits for FunctionLimitManager: GameInfoList gives the modes that the lobby offers, in order

    /// <summary>The class of a mode's settings.</summary>
    public Type? GameType2Type(GameType type)
    {
        if (Enum.IsDefined(type)) return typeof(GameInfo).Assembly.GetType($"{nameof(Common)}.{nameof(GameInfo)}{type}");
        LogUtils.Error($"Unsupported GameType: {type}");
        return null;
    }

    // waits for GameTeamNormal and the other matches: CreateGame makes an empty match of a mode

    internal override void Load(ConfigFiles files)
    {
        foreach (var name in ResouceUtils.LoadLines(Folder + "game_list.txt"))
            files.Guard(Folder + name, () => Add(files, name));
    }

    void Add(ConfigFiles files, string name)
    {
        var prefix = name[..Math.Max(0, name.IndexOf('_'))];
        if (!Enum.GetNames<GameType>().Contains(prefix))
            throw new ConfigException(Folder + "game_list.txt", 0, $"{name} begins with no kind of mode.");
        var info = files.Read<GameInfo>(Folder + name, GameType2Type(Enum.Parse<GameType>(prefix))!);
        info.Init();
        var terrain = files.Find<GameGridTerrainInfo>(Folder + Path.ChangeExtension(name, null) + "/grid_terrain.json", typeof(GameGridTerrainInfo));
        terrain?.Init();
        if (!GameInfoDict.TryAdd(info.ClassId, info))
            throw new ConfigException(Folder + name, 0, $"The mode {info.ClassId} exists already.");
        if (terrain != null) GameGridTerrainInfoDict.Add(info.ClassId, terrain);
    }
}
