namespace Common;

/// <summary>Selects random items, each with a probability proportional to its weight.</summary>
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

    /// <summary>For each item, the sum of all weights up to and including its own.</summary>
    public List<int> WeightList { get; } = [];

    public List<int> OriginWeightList { get; }

    /// <summary>Returns a random index.</summary>
    protected int Draw()
    {
        var roll = RandomUtils.Range(0, TotalWeight);
        var index = WeightList.FindIndex(sum => sum > roll);
        return index < 0 ? WeightList.Count - 1 : index;
    }
}
