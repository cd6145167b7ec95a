namespace Common;

/// <summary>Selects random ids by weight.</summary>
public sealed class WeightRandomSelector(List<int> idList, List<int> weightList) : WeightedChoice(weightList)
{
    public List<int> IdList => idList;

    public List<int> GetIdList() => idList;

    /// <summary>Returns a random index, or -1 if there are no ids.</summary>
    public int SelectIndexByWeight() => idList.Count == 0 ? -1 : Draw();

    /// <summary>Returns a random id, or -1 if there are none.</summary>
    public int SelectByWeight()
    {
        var index = SelectIndexByWeight();
        return index < 0 ? -1 : idList[index];
    }

    /// <summary>Returns the part of an amount that an id receives according to its weight.</summary>
    public int CalCountByWeight(int id, int totalAmount) =>
        idList.Count == 0 ? 0 : totalAmount * OriginWeightList[idList.IndexOf(id)] / TotalWeight;

    /// <summary>Creates a selector for the entities that are unlocked at a rank.</summary>
    public static WeightRandomSelector CreateEntitySelectorByRank(IReadOnlyList<int> ids, IReadOnlyList<int> weights, int rank)
    {
        var unlocked = Enumerable.Range(0, ids.Count).Where(i => !EntityLimitManager.Instance.IsLimit(rank, ids[i])).ToList();
        return new WeightRandomSelector([.. unlocked.Select(i => ids[i])], [.. unlocked.Select(i => weights[i])]);
    }

    /// <summary>Creates a selector for each rank.</summary>
    public static Dictionary<int, WeightRandomSelector> CreateEntitySelectorsByRank(IReadOnlyList<int> ids, IReadOnlyList<int> weights) =>
        EntityLimitManager.Instance.LimitDict.Keys.ToDictionary(rank => rank, rank => CreateEntitySelectorByRank(ids, weights, rank));
}
