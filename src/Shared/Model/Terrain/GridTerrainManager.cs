/*
 * Loads the terrain classes and the transition table from config files, then answers lookups and
 * builds cells from them. Load reads each listed file into the info class that its name selects
 * and registers it by ClassId, then reads the table of transitions. Until Load has run, no class
 * is found and the applied type wins.
 */
namespace Common;

/// <summary>The catalogue of terrain classes, and the rules for applying one terrain type to another.</summary>
public sealed class GridTerrainManager : Catalogue
{
    public const string Folder = Const.CONFIG_PATH + "GridTerrain/";
    const string TransitionTable = Const.CONFIG_PATH + "grid_terrain_mutex.csv";

    readonly Dictionary<(GridTerrainType Current, GridTerrainType Incoming), GridTerrainType> transitions = [];

    public static GridTerrainManager Instance { get; } = new();

    public Dictionary<int, GridTerrainInfo> GridTerrainInfoDict { get; } = [];

    public GridTerrainInfo? GetGridTerrainInfo(int classId) => GridTerrainInfoDict.GetValueOrDefault(classId);

    /// <summary>
    /// Returns the terrain type that results from applying one type to another. This is the applied type, unless the table specifies a
    /// different one.
    /// </summary>
    public GridTerrainType GetGridTerrainType(GridTerrainType current, GridTerrainType incoming) =>
        transitions.GetValueOrDefault((current, incoming), incoming);

    /// <summary>Creates a cell without starting it. If the class is unknown, writes to standard error and returns null.</summary>
    public GridTerrainEntity? CreateGridTerrainEntity(int classId)
    {
        if (GetGridTerrainInfo(classId) is not { } info)
        {
            Console.Error.WriteLine($"Unknown GridTerrainEntity ClassId: {classId}");
            return null;
        }
        // Only Info is set here. The caller has to set the cell's other fields before Start,
        // because a grass cell already uses GameGridTerrain there.
        GridTerrainEntity? cell = info.Type switch
        {
            GridTerrainType.Oil => new GridTerrainOilEntity(),
            GridTerrainType.Fire => new GridTerrainFireEntity(),
            GridTerrainType.Water => new GridTerrainWaterEntity(),
            GridTerrainType.Ice => new GridTerrainIceEntity(),
            GridTerrainType.Grass => new GridTerrainGrassEntity(),
            GridTerrainType.GrassFire => new GridTerrainGrassFireEntity(),
            GridTerrainType.GrassAsh => new GridTerrainGrassAshEntity(),
            GridTerrainType.WaterDeep => new GridTerrainWaterDeepEntity(),
            GridTerrainType.Fall => new GridTerrainFallEntity(),
            _ => null,
        };
        if (cell == null) LogUtils.Error($"GridTerrainManager --- CreateGridTerrainEntity ----- type {info.Type} not exist");
        else cell.Info = info;
        return cell;
    }

    internal override void Load(ConfigFiles files)
    {
        foreach (var name in ResouceUtils.LoadLines(Folder + "entity_list.txt"))
            files.CatchProblems(Folder + name, () => Add(Read(files, name), name));
        files.CatchProblems(TransitionTable, () => CsvUtils.Read(TransitionTable, row =>
        {
            var current = row.Get<GridTerrainType>("from");
            foreach (var column in row.RemainingColumns())
            {
                var incoming = ParseType(column) ?? throw row.Problem(column, "there is no such terrain");
                // A row with Water under "from" and Ice in the column Fire means that fire applied
                // to water gives ice. A repeated pair overwrites the earlier one.
                transitions[(current, incoming)] = row.Get<GridTerrainType>(column);
            }
        }));
    }

    static GridTerrainInfo Read(ConfigFiles files, string name)
    {
        // None is a valid enum name but has no info class, so it is rejected here as well.
        if (ParseType(GetPrefix(name)) is not { } kind || kind == GridTerrainType.None)
            throw new ConfigException(Folder + "entity_list.txt", 0, $"{name} doesn't begin with a known terrain type.");
        // The class is found by name: GrassFire gives Common.GridTerrainGrassFireInfo. Renaming a
        // class or an enum member breaks this lookup.
        var type = typeof(GridTerrainInfo).Assembly.GetType($"{nameof(Common)}.GridTerrain{kind}Info")!;
        var info = files.Read<GridTerrainInfo>(Folder + name, type);
        // Builds ChangeTypeDict from the lists just read; without it, GetChangedClassId would
        // return 0 for every type.
        info.Init();
        return info;
    }

    void Add(GridTerrainInfo info, string name)
    {
        if (!GridTerrainInfoDict.TryAdd(info.ClassId, info))
            throw new ConfigException(Folder + name, 0, $"ClassId {info.ClassId} is already in use.");
    }

    /// <summary>
    /// The name must match exactly, including case. Enum.Parse alone would also accept numbers such
    /// as "3".
    /// </summary>
    static GridTerrainType? ParseType(string name) =>
        Enum.GetNames<GridTerrainType>().Contains(name) ? Enum.Parse<GridTerrainType>(name) : null;
}
