namespace Common;

/// <summary>Which actions can run at the same time. Pairs that aren't in any table can.</summary>
public sealed class StateMutexManager : ConfigManager
{
    /// <summary>Later files override earlier ones, cell by cell.</summary>
    static readonly string[] files = ["state_mutex.csv", "state_mutex_weapon.csv", "state_mutex_accessory.csv", "state_mutex_bubble.csv"];

    /// <summary>The <see cref="ActionBehaviour"/> of each pair of a running and a new action.</summary>
    readonly Dictionary<int, int> behaviours = [];

    public static StateMutexManager Instance { get; } = new();

    protected override void Load() => ConfigException.Collect(files, file => CsvUtils.Read(Const.CONFIG_PATH + file, Add));

    void Add(CsvRow row)
    {
        var running = row.Get<MyActionType>("from");
        foreach (var column in row.RemainingColumns())
            behaviours[Pair(running, row.Table.ParseColumnName<MyActionType>(column))] = (int)row.Get<ActionBehaviour>(column);
    }

    /// <param name="current">The type of the running action.</param>
    /// <param name="target">The type of the new one.</param>
    public ActionBehaviour GetBehaviour(MyActionType current, MyActionType target) =>
        (ActionBehaviour)behaviours.GetValueOrDefault(Pair(current, target), (int)ActionBehaviour.Paral);

    static int Pair(MyActionType running, MyActionType next) => (int)running << 16 | (int)next;
}
