namespace Common;

/// <summary>Which features are still locked for a player. Features that aren't in the table are always unlocked.</summary>
public sealed class FunctionLimitManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "function_limit.csv";

    public static FunctionLimitManager Instance { get; } = new();

    public Dictionary<FunctionType, Dictionary<int, FunctionLimit>> LimitDict { get; } = [];

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var (type, index) = (row.Get<FunctionType>("type"), row.Get<int>("index"));
        var limit = new FunctionLimit(row.Get<LimitCondition>("condition"), row.Get<int>("val"));
        if (!LimitDict.TryGetValue(type, out var limits)) LimitDict[type] = limits = [];
        row.AddTo(limits, "index", index, limit);
    });

    public bool IsLimit(Player player, FunctionType type, int index) => GetLimit(type, index) is { } limit && limit.Condition switch
    {
        LimitCondition.Level => player.Level < limit.Val,
        LimitCondition.Rank => player.Rank < limit.Val,
        _ => player.DataEndCount < limit.Val,
    };

    public bool IsUniqueSkillLimit(Player player) => IsLimit(player, FunctionType.UniqueSkill, 0);
    public bool IsSwitchLimit(Player player) => IsLimit(player, FunctionType.Switch, 0);
    public bool IsRollLimit(Player player) => IsLimit(player, FunctionType.Roll, 0);
    public bool IsTeamLimit(Player player) => IsLimit(player, FunctionType.Team, 0);
    public bool IsGameLimit(Player player, int gameClassId) => IsLimit(player, FunctionType.Game, gameClassId);

    /// <summary>Returns the value that unlocks a feature, or 0 if it is always unlocked.</summary>
    public int GetLimitVal(FunctionType type, int index) => GetLimit(type, index)?.Val ?? 0;

    public int GetGameLimit(int gameClassId) => GetLimitVal(FunctionType.Game, gameClassId);

    /// <summary>Returns the features that are unlocked when a value reaches exactly this one, in the order of the table.</summary>
    public IEnumerable<LimitFunction> GetUnlocksAt(LimitCondition condition, int val) =>
        from type in LimitDict
        from limit in type.Value
        where limit.Value == new FunctionLimit(condition, val)
        select new LimitFunction(type.Key, limit.Key);

    FunctionLimit? GetLimit(FunctionType type, int index) => LimitDict.GetValueOrDefault(type)?.GetValueOrDefault(index);
}
