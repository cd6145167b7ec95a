namespace Common;

/// <summary>Selects random items of any type by weight.</summary>
public sealed class WeightRandomSelectorArray<T>(T[] idList, List<int> weightList) : WeightedChoice(weightList)
{
    public T[] IdList => idList;

    public int SelectIndexByWeight() => Draw();

    public T SelectByWeight() => idList[SelectIndexByWeight()];
}
