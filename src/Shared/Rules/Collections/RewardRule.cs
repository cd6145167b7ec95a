namespace Common;

/// <summary>How a chest draws the quality of a reward.</summary>
/// <param name="Weights">How often each quality comes.</param>
/// <param name="MinTimes">After how many draws without it, or better, each quality is sure to come; 0 for never.</param>
public sealed record RewardRule(Dictionary<RewardQuality, int> Weights, Dictionary<RewardQuality, int> MinTimes)
{
    public WeightRandomSelectorArray<RewardQuality> QualitySelector => new([.. Weights.Keys], [.. Weights.Values]);
}
