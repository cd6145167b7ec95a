namespace Common;

/// <summary>How a chest selects the quality of a reward.</summary>
/// <param name="Weights">The weight of each quality.</param>
/// <param name="MinTimes">After this many draws without a reward of a quality or better, that quality is guaranteed; 0 for never.</param>
public sealed record RewardRule(Dictionary<RewardQuality, int> Weights, Dictionary<RewardQuality, int> MinTimes)
{
    public WeightRandomSelectorArray<RewardQuality> QualitySelector => new([.. Weights.Keys], [.. Weights.Values]);
}
