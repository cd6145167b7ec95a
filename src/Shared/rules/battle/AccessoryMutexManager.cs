using System.Globalization;

namespace Common;

/// <summary>Which accessories go together. Pairs that the table doesn't name do.</summary>
public sealed class AccessoryMutexManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "accessory_mutex.csv";

    /// <summary>The verdicts by pairs of a worn and a new accessory.</summary>
    readonly Dictionary<long, int> behaviours = [];

    public static AccessoryMutexManager Instance { get; } = new();

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var worn = row.Get<int>("from");
        foreach (var column in row.Others())
        {
            if (!int.TryParse(column, CultureInfo.InvariantCulture, out var next)) throw row.Table.Problem($"\"{column}\" is no class id.");
            behaviours[Pair(worn, next)] = (int)row.Get<AccessoryMutexBehaviour>(column);
        }
    });

    public AccessoryMutexBehaviour GetBehaviour(int currentId, int targetId) =>
        (AccessoryMutexBehaviour)behaviours.GetValueOrDefault(Pair(currentId, targetId));

    static long Pair(int worn, int next) => (long)worn << 32 | (uint)next;
}
