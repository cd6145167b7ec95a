using System.Globalization;

namespace Common;

/// <summary>Which accessories can be worn together. Pairs that aren't in the table can.</summary>
public sealed class AccessoryMutexManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "accessory_mutex.csv";

    public static AccessoryMutexManager Instance { get; } = new();

    /// <summary>What happens when an accessory is put on while another is worn, by the classes of both.</summary>
    public Dictionary<(int Worn, int New), AccessoryMutexBehaviour> Behaviours { get; } = [];

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var worn = row.Get<int>("from");
        foreach (var column in row.RemainingColumns())
        {
            if (!int.TryParse(column, CultureInfo.InvariantCulture, out var next))
                throw row.Table.Problem($"\"{column}\" is not a ClassId.");
            Behaviours[(worn, next)] = row.Get<AccessoryMutexBehaviour>(column);
        }
    });

    public AccessoryMutexBehaviour GetBehaviour(int currentId, int targetId) => Behaviours.GetValueOrDefault((currentId, targetId));
}
