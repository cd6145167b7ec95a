using System.Globalization;

namespace Common;

/// <summary>Which accessories go together. Pairs that the table doesn't name do.</summary>
public sealed class AccessoryMutexManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "accessory_mutex.csv";

    public static AccessoryMutexManager Instance { get; } = new();

    /// <summary>By the class of the worn accessory and that of the new one.</summary>
    public Dictionary<(int Worn, int New), AccessoryMutexBehaviour> Behaviours { get; } = [];

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var worn = row.Get<int>("from");
        foreach (var column in row.RemainingColumns())
        {
            if (!int.TryParse(column, CultureInfo.InvariantCulture, out var next)) throw row.Table.Problem($"\"{column}\" is no class id.");
            Behaviours[(worn, next)] = row.Get<AccessoryMutexBehaviour>(column);
        }
    });

    public AccessoryMutexBehaviour GetBehaviour(int currentId, int targetId) => Behaviours.GetValueOrDefault((currentId, targetId));
}
