namespace Common;

/// <summary>
/// The levels that characters reach within a match: the experience that each needs, and the properties that it adds. Each mode selects its
/// tables by a key. Also holds the experience that a player's weapons need for their levels.
/// </summary>
public sealed class NumericalManager : ConfigManager
{
    const string ExpList = "level_exp_list.txt", ExpFile = "level_exp{0}.csv";
    const string PropList = "level_prop_list.txt", PropFile = "level_prop{0}.csv";
    const string WeaponExpFile = "weapon_exp.csv";
    public const int Unreachable = 9999999;

    readonly Dictionary<int, int> weaponExp = [];

    public static NumericalManager Instance { get; } = new();

    /// <summary>The experience at which each level begins, by file name.</summary>
    public Dictionary<string, LevelTable<int>> LevelExpCfgDict { get; } = [];

    /// <summary>The properties that each level adds, by file name.</summary>
    public Dictionary<string, LevelTable<Dictionary<PropType, int>>> LevelPropCfgDict { get; } = [];

    protected override void Load() => ConfigException.Collect(
        () => LoadLevels(ExpList, LevelExpCfgDict, row => row.Get<int>("exp")),
        () => LoadLevels(PropList, LevelPropCfgDict, ReadProps),
        () => CsvUtils.Read(Const.CONFIG_PATH + WeaponExpFile, row => weaponExp[row.Get<int>("level")] = row.Get<int>("exp")));

    static void LoadLevels<T>(string list, Dictionary<string, LevelTable<T>> tables, Func<CsvRow, T> read) =>
        ConfigException.Collect(ResouceUtils.LoadLines(Const.CONFIG_PATH + list), file =>
        {
            var table = tables[file] = new LevelTable<T>();
            CsvUtils.Read(Const.CONFIG_PATH + file, row =>
            {
                var level = row.Get<int>("level");
                if (!table.Add(level, read(row))) throw row.Problem("level", $"{level} doesn't follow {table.MaxLevel}");
            });
        });

    static Dictionary<PropType, int> ReadProps(CsvRow row)
    {
        Dictionary<PropType, int> props = [];
        foreach (var column in row.RemainingColumns()) props[row.Table.ParseColumnName<PropType>(column)] = row.Get<int>(column);
        return props;
    }

    /// <summary>Returns the level for an amount of experience.</summary>
    /// <param name="nextLevelExp">The experience missing to the next level; <see cref="int.MaxValue"/> at the last one.</param>
    public int CalcLevelByExp(int exp, string cfgKey, out int nextLevelExp)
    {
        nextLevelExp = int.MaxValue;
        if (FindExp(cfgKey) is not { } table) return 1;
        for (var level = table.MinLevel; level < table.MaxLevel; level++)
        {
            if (exp >= table[level + 1]) continue;
            nextLevelExp = table[level + 1] - exp;
            return level;
        }
        return table.MaxLevel;
    }

    /// <summary>
    /// Returns the experience at which a level begins; <see cref="int.MinValue"/> below the first level, <see cref="int.MaxValue"/> above
    /// the last.
    /// </summary>
    public int GetLevelExp(int level, string cfgKey)
    {
        if (FindExp(cfgKey) is not { } table || level > table.MaxLevel) return int.MaxValue;
        return level < table.MinLevel ? int.MinValue : table[level];
    }

    public void GetMinMaxLevel(out int minLevel, out int maxLevel, string cfgKey) =>
        (minLevel, maxLevel) = FindExp(cfgKey) is { } table ? (table.MinLevel, table.MaxLevel) : (0, 0);

    /// <summary>Returns a copy of the properties that a level adds, or null if the mode has no such table.</summary>
    public Dictionary<PropType, int>? GetLevelProp(int level, string cfgKey) =>
        FindProp(cfgKey) is { } table ? new(table[level]) : null;

    /// <summary>Interpolates between the properties of two levels. Returns null if there is no such table.</summary>
    /// <param name="cfgKey">The key without its underscore.</param>
    public Dictionary<PropType, int>? GetPropPercent(string cfgKey, int minLevel, int maxLevel, float percent)
    {
        if (FindProp("_" + cfgKey) is not { } table) return null;
        var (low, high) = (table[Math.Min(minLevel, maxLevel)], table[Math.Max(minLevel, maxLevel)]);
        percent = Math.Clamp(percent, 0, 1);
        return low.ToDictionary(prop => prop.Key, prop => (int)(prop.Value + (high.GetValueOrDefault(prop.Key) - prop.Value) * percent));
    }

    /// <param name="cfgKey">The key without its underscore.</param>
    public void GetMinMaxPropLevel(out int minLevel, out int maxLevel, string cfgKey) =>
        (minLevel, maxLevel) = FindProp("_" + cfgKey, "Level prop Cfg file not exist: ") is { } table
            ? (table.MinLevel, table.MaxLevel)
            : (0, 0);

    /// <summary>Returns the experience that a weapon needs to reach the next level.</summary>
    public int GetWeaponUpgradeExp(int level) => weaponExp.GetValueOrDefault(level, Unreachable);

    LevelTable<int>? FindExp(string cfgKey) => Find(LevelExpCfgDict, string.Format(ExpFile, cfgKey), "Level exp Cfg file not exist: ");

    LevelTable<Dictionary<PropType, int>>? FindProp(string cfgKey, string errorText = "Level Prop Cfg file not exist: ") =>
        Find(LevelPropCfgDict, string.Format(PropFile, cfgKey), errorText);

    static LevelTable<T>? Find<T>(Dictionary<string, LevelTable<T>> tables, string file, string errorText)
    {
        if (tables.TryGetValue(file, out var table) && table.MaxLevel >= table.MinLevel) return table;
        LogUtils.Error(errorText + file);
        return null;
    }
}
