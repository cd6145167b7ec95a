namespace Common;

/// <summary>How a chest selects the quality of a reward.</summary>
/// <param name="Weights">The weight of each quality.</param>
/// <param name="MinTimes">The number of draws without a quality, or a better one, after which it is guaranteed; 0 for never.</param>
public sealed record RewardRule(Dictionary<RewardQuality, int> Weights, Dictionary<RewardQuality, int> MinTimes)
{
    public WeightRandomSelectorArray<RewardQuality> QualitySelector => new([.. Weights.Keys], [.. Weights.Values]);
}
