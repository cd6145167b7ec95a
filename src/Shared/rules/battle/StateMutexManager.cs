namespace Common;

/// <summary>Which actions go together. Pairs that no table names do.</summary>
public sealed class StateMutexManager : ConfigManager
{
    /// <summary>A later file wins over an earlier one, cell by cell.</summary>
    static readonly string[] files =
    [
        Const.CONFIG_PATH + "state_mutex.csv", Const.CONFIG_PATH + "state_mutex_weapon.csv",
        Const.CONFIG_PATH + "state_mutex_accessory.csv", Const.CONFIG_PATH + "state_mutex_bubble.csv",
    ];

    readonly Dictionary<(MyActionType Running, MyActionType New), ActionBehaviour> behaviours = [];

    public static StateMutexManager Instance { get; } = new();

    protected override void Load() => ConfigException.Collect(files.Select<string, Action>(file => () => CsvUtils.Read(file, row =>
    {
        var running = row.Get<MyActionType>("from");
        foreach (var (column, _) in row.Others())
        {
            if (!Enum.TryParse<MyActionType>(column, out var next)) throw row.Table.Problem($"\"{column}\" is no {nameof(MyActionType)}.");
            behaviours[(running, next)] = row.Get<ActionBehaviour>(column);
        }
    })));

    /// <param name="current">The type of a running action.</param>
    /// <param name="target">The type of the new one.</param>
    public ActionBehaviour GetBehaviour(MyActionType current, MyActionType target) =>
        behaviours.GetValueOrDefault((current, target), ActionBehaviour.Paral);
}
