namespace Common;

/// <summary>The entities that are still locked at each rank.</summary>
public sealed class EntityLimitManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "entity_limit.csv";

    public static EntityLimitManager Instance { get; } = new();

    /// <summary>The locked classes by rank.</summary>
    public Dictionary<int, List<int>> LimitDict { get; } = [];

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var rank = row.Get<int>("rank");
        List<int> locked = [];
        foreach (var column in row.RemainingColumns())
            if (row.Get<int>(column) is > 0 and var id) locked.Add(id);
        row.AddTo(LimitDict, "rank", rank, locked);
    });

    public bool IsLimit(int rank, int classId) => LimitDict.TryGetValue(rank, out var locked) && locked.Contains(classId);

    /// <summary>Returns the first rank at which a class is unlocked, or -1 if it never is.</summary>
    public int GetUnLimitRank(int classId)
    {
        for (var rank = 1; LimitDict.TryGetValue(rank, out var locked); rank++)
            if (!locked.Contains(classId)) return rank;
        return -1;
    }

    /// <summary>Returns the classes that each rank unlocks. Ranks that unlock none are left out.</summary>
    public Dictionary<int, List<int>> CalcUnlocks()
    {
        Dictionary<int, List<int>> unlocks = [];
        if (!LimitDict.TryGetValue(1, out var locked)) return unlocks;
        for (var rank = 2; LimitDict.TryGetValue(rank, out var stillLocked); rank++)
        {
            if (stillLocked.Count >= locked.Count) continue;
            unlocks[rank] = [.. locked.Except(stillLocked)];
            locked = stillLocked;
        }
        return unlocks;
    }
}
