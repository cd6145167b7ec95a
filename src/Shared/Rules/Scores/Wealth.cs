namespace Common;

/// <summary>The wealth of the toys in a match: their marbles and the price of the accessories that they wear.</summary>
public static class Wealth
{
    public static int Of(CharacterEntity toy) => toy.Money + toy.AccessoryList.Sum(id => toy.Game?.GetEntity(id)?.Info.Price ?? 0);

    /// <summary>Sorts toys by wealth, richest first. If two are equally rich, the one with the higher id comes first.</summary>
    public static List<CharacterEntity> Rank(IEnumerable<CharacterEntity> toys) =>
        [.. toys.OrderByDescending(Of).ThenByDescending(toy => toy.Id)];
}
