namespace Common;

/// <summary>Draws one of several things, each as often as its weight says.</summary>
public abstract class WeightedChoice
{
    protected WeightedChoice(List<int> weights)
    {
        OriginWeightList = weights;
        foreach (var weight in weights)
        {
            TotalWeight += weight;
            WeightList.Add(TotalWeight);
        }
    }

    public int TotalWeight { get; }

    /// <summary>For each thing, the sum of the weights up to its own.</summary>
    public List<int> WeightList { get; } = [];

    public List<int> OriginWeightList { get; }

    /// <summary>A random index.</summary>
    protected int Draw()
    {
        var draw = RandomUtils.Range(0, TotalWeight);
        var index = WeightList.FindIndex(sum => sum > draw);
        return index < 0 ? WeightList.Count - 1 : index;
    }
}
