namespace Engine;

static class StableSorting
{
    /// <summary>Sorts a nearly sorted list in place without allocating memory. Equal items keep their order.</summary>
    public static List<T> StableSortBy<T>(this List<T> list, Func<T, float> key)
    {
        for (var i = 1; i < list.Count; i++)
            for (var k = i; k > 0 && key(list[k - 1]) > key(list[k]); k--)
                (list[k - 1], list[k]) = (list[k], list[k - 1]);
        return list;
    }
}
