namespace Common;

/// <summary>The effect that plays a pose at the end of a match.</summary>
public sealed record CompleteActionInfo(int TriggerId);

/// <summary>The effects of the victory, defeat and MVP poses.</summary>
public sealed class CompleteActionManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "complete_action.csv";

    public static CompleteActionManager Instance { get; } = new();

    /// <summary>The effects by the reward id of the pose.</summary>
    public Dictionary<int, CompleteActionInfo> InfoDict { get; } = [];

    protected override void Load() =>
        CsvUtils.Read(File, row => row.AddTo(InfoDict, "id", row.Get<int>("id"), new CompleteActionInfo(row.Get<int>("trigger"))));

    public CompleteActionInfo? GetInfo(int actionId) => InfoDict.GetValueOrDefault(actionId);
}
