namespace Common;

/// <summary>Who is richest in a match: coins count, and what has been bought and is worn.</summary>
public static class Wealth
{
    public static int Of(CharacterEntity toy) => toy.Money + toy.AccessoryList.Sum(id => toy.Game?.GetEntity(id)?.Info.Price ?? 0);

    /// <summary>The richest first. Of two who have the same, it is the one with the higher number.</summary>
    public static List<CharacterEntity> Rank(IEnumerable<CharacterEntity> toys) =>
        [.. toys.OrderByDescending(Of).ThenByDescending(toy => toy.Id)];
}
