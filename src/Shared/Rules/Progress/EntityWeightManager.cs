namespace Common;

/// <summary>
/// Catalogues of entities that are selected at random by weight, such as the goods of a store. A catalogue can have several columns of
/// weights, each named "weight" with a different suffix.
/// </summary>
public sealed class EntityWeightManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "entity_weight.csv";
    const string Weight = "weight";

    readonly Dictionary<string, WeightRandomSelector> selectors = [];

    public static EntityWeightManager Instance { get; } = new();

    /// <summary>The rows by catalogue.</summary>
    public Dictionary<int, List<CsvRow>> CfgDict { get; } = [];

    protected override void Load() =>
        ConfigException.Collect(EntityLimitManager.Instance.Init, () => CsvUtils.Read(File, Add), AddSelectors);

    void Add(CsvRow row)
    {
        // Read these cells now, so that an invalid number is reported while loading and not when an entity is selected.
        row.Get<int>("class_id");
        foreach (var column in GetWeightColumns(row.Table)) row.Get<int>(column);
        var catalog = row.Get<int>("catalog");
        if (!CfgDict.TryGetValue(catalog, out var rows)) CfgDict[catalog] = rows = [];
        rows.Add(row);
    }

    void AddSelectors()
    {
        foreach (var (catalog, rows) in CfgDict)
        {
            int[] ids = [.. rows.Select(row => row.Get<int>("class_id"))];
            foreach (var column in GetWeightColumns(rows[0].Table))
            {
                int[] weights = [.. rows.Select(row => row.Get<int>(column))];
                foreach (var rank in EntityLimitManager.Instance.LimitDict.Keys)
                {
                    var name = GetSelectorName(catalog, column[Weight.Length..], rank);
                    selectors.Add(name, WeightRandomSelector.CreateEntitySelectorByRank(ids, weights, rank));
                }
            }
        }
    }

    static IEnumerable<string> GetWeightColumns(CsvTable table) => table.Columns.Where(column => column.StartsWith(Weight));

    public WeightRandomSelector? GetSelector(int catalog, string postfix, int rank) =>
        selectors.GetValueOrDefault(GetSelectorName(catalog, postfix, rank));

    static string GetSelectorName(int catalog, string postfix, int rank) => $"{catalog}/{postfix}/{rank}";

    /// <summary>Returns a random class, or -1 if there is none to select from.</summary>
    public int Select(int catalog, string postfix, int rank) => GetSelector(catalog, postfix, rank)?.SelectByWeight() ?? -1;

    public List<int> GetIdByCatalog(int catalog, string postfix, int rank) => GetSelector(catalog, postfix, rank)?.GetIdList() ?? [];
}
