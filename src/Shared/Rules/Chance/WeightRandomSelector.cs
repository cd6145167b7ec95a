namespace Common;

/// <summary>Draws ids by weight.</summary>
public sealed class WeightRandomSelector(List<int> idList, List<int> weightList) : WeightedChoice(weightList)
{
    public List<int> IdList => idList;

    public List<int> GetIdList() => idList;

    /// <summary>A random index; -1 when there are no ids.</summary>
    public int SelectIndexByWeight() => idList.Count == 0 ? -1 : Draw();

    /// <summary>A random id; -1 when there are none.</summary>
    public int SelectByWeight()
    {
        var index = SelectIndexByWeight();
        return index < 0 ? -1 : idList[index];
    }

    /// <summary>The share of an amount that falls to an id.</summary>
    public int CalCountByWeight(int id, int totalAmount) =>
        idList.Count == 0 ? 0 : totalAmount * OriginWeightList[idList.IndexOf(id)] / TotalWeight;

    /// <summary>A selector for the entities that are open at a rank.</summary>
    public static WeightRandomSelector CreateEntitySelectorByRank(IReadOnlyList<int> ids, IReadOnlyList<int> weights, int rank)
    {
        var open = Enumerable.Range(0, ids.Count).Where(i => !EntityLimitManager.Instance.IsLimit(rank, ids[i])).ToList();
        return new WeightRandomSelector([.. open.Select(i => ids[i])], [.. open.Select(i => weights[i])]);
    }

    /// <summary>A selector for each rank.</summary>
    public static Dictionary<int, WeightRandomSelector> CreateEntitySelectorsByRank(IReadOnlyList<int> ids, IReadOnlyList<int> weights) =>
        EntityLimitManager.Instance.LimitDict.Keys.ToDictionary(rank => rank, rank => CreateEntitySelectorByRank(ids, weights, rank));
}
