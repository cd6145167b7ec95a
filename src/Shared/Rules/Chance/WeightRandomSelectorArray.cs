namespace Common;

/// <summary>Selects random items of any type by weight.</summary>
public sealed class WeightRandomSelectorArray<T>(T[] items, List<int> weightList) : WeightedChoice(weightList)
{
    public T[] IdList => items;

    public int SelectIndexByWeight() => Draw();

    public T SelectByWeight() => items[SelectIndexByWeight()];
}
