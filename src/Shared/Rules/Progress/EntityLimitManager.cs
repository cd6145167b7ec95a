namespace Common;

/// <summary>Which entities are still closed at each rank.</summary>
public sealed class EntityLimitManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "entity_limit.csv";

    public static EntityLimitManager Instance { get; } = new();

    /// <summary>The closed classes by rank.</summary>
    public Dictionary<int, List<int>> LimitDict { get; } = [];

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var rank = row.Get<int>("rank");
        List<int> closed = [];
        foreach (var column in row.RemainingColumns())
            if (row.Get<int>(column) is > 0 and var id) closed.Add(id);
        row.AddTo(LimitDict, "rank", rank, closed);
    });

    public bool IsLimit(int rank, int classId) => LimitDict.TryGetValue(rank, out var closed) && closed.Contains(classId);

    /// <summary>The first rank at which a class is open; -1 when it never is.</summary>
    public int GetUnLimitRank(int classId)
    {
        for (var rank = 1; LimitDict.TryGetValue(rank, out var closed); rank++)
            if (!closed.Contains(classId)) return rank;
        return -1;
    }

    /// <summary>The classes that open at each rank that opens any.</summary>
    public Dictionary<int, List<int>> CalcUnlocks()
    {
        Dictionary<int, List<int>> unlocks = [];
        if (!LimitDict.TryGetValue(1, out var closed)) return unlocks;
        for (var rank = 2; LimitDict.TryGetValue(rank, out var still); rank++)
        {
            if (still.Count >= closed.Count) continue;
            unlocks[rank] = [.. closed.Except(still)];
            closed = still;
        }
        return unlocks;
    }
}
