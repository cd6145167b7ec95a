using Base;

namespace Common;

/// <summary>The catalogue of game modes. It is read-only after loading.</summary>
public sealed class GameManager : Catalogue
{
    public const string Folder = Const.CONFIG_PATH + "Game/";
    /// <summary>Terrain settings for modes without their own.</summary>
    const string CommonTerrain = GridTerrainManager.Folder + "grid_terrain.json";

    readonly Lazy<IReadOnlyList<GameInfo>> gameInfoList;

    public GameManager() => gameInfoList = new(() =>
    [
        .. from info in GameInfoDict.Values
           where info.NormalGame
           orderby FunctionLimitManager.Instance.GetGameLimit(info.ClassId) * 100 + info.ShowOrder
           select info,
    ]);

    public static GameManager Instance { get; } = new();

    public Dictionary<int, GameInfo> GameInfoDict { get; } = [];
    /// <summary>Terrain settings by the ClassId of the mode. Modes without terrain have no entry.</summary>
    public Dictionary<int, GameGridTerrainInfo> GameGridTerrainInfoDict { get; } = [];

    public GameInfo? GetGameInfo(int classId) => GameInfoDict.GetValueOrDefault(classId);

    public GameGridTerrainInfo? GetGameGridTerrainInfo(int classId) => GameGridTerrainInfoDict.GetValueOrDefault(classId);

    /// <summary>The modes listed in the lobby, sorted by 100 times their unlock level plus their ShowOrder.</summary>
    public IReadOnlyList<GameInfo> GameInfoList => gameInfoList.Value;

    /// <summary>Returns the settings class of a game type. Logs an error and returns null if there is none.</summary>
    public Type? GameType2Type(GameType type)
    {
        if (Enum.IsDefined(type)) return typeof(GameInfo).Assembly.GetType($"{nameof(Common)}.{nameof(GameInfo)}{type}");
        LogUtils.Error($"Unsupported GameType: {type}");
        return null;
    }

    /// <summary>Creates an empty match of a mode. If the mode is unknown, writes to standard error and returns null.</summary>
    public Game? CreateGame(int classId)
    {
        if (GetGameInfo(classId) is not { } info)
        {
            Console.Error.WriteLine($"Unknown Game classId: {classId}");
            return null;
        }
        if (GetGameClass(info.GameType) is not { } type)
        {
            Console.Error.WriteLine($"Unknown Game type: {info.GameType}");
            return null;
        }
        var game = (Game)Activator.CreateInstance(type)!;
        game.Info = info;
        return game;
    }

    /// <summary>Returns the class for matches of a game type, or null if there is none.</summary>
    internal static Type? GetGameClass(GameType type) => typeof(Game).Assembly.GetType($"{nameof(Common)}.{nameof(Game)}{type}");

    internal override void Load(ConfigFiles files)
    {
        foreach (var name in ResouceUtils.LoadLines(Folder + "game_list.txt"))
            files.CatchProblems(Folder + name, () => Add(files, name));
    }

    void Add(ConfigFiles files, string name)
    {
        var prefix = GetPrefix(name);
        if (!Enum.GetNames<GameType>().Contains(prefix))
        {
            var hint = Spelling.Hint(prefix, Enum.GetNames<GameType>());
            throw new ConfigException(Folder + "game_list.txt", 0, $"{name}: there is no {nameof(GameType)} {prefix}.{hint}");
        }
        var info = files.Read<GameInfo>(Folder + name, GameType2Type(Enum.Parse<GameType>(prefix))!);
        info.Init();
        var map = info.MapName == "" ? null : GameMap.Load(info.MapName);
        if (map != null) MapSettings.Apply(info, map);
        var terrain = files.Find<GameGridTerrainInfo>(Folder + Path.ChangeExtension(name, null) + "/grid_terrain.json");
        if (info.EnableGridTerrain) terrain ??= files.Find<GameGridTerrainInfo>(CommonTerrain);
        terrain?.Init();
        if (terrain != null && map != null) MapSettings.Apply(terrain, map);
        if (!GameInfoDict.TryAdd(info.ClassId, info))
            throw new ConfigException(Folder + name, 0, $"ClassId {info.ClassId} is already in use.");
        if (terrain != null) GameGridTerrainInfoDict.Add(info.ClassId, terrain);
    }
}
