/*
 * Converts between a dictionary and two parallel lists, replacing whatever the target held.
 */
namespace Client;

/// <remarks>Templates store dictionaries as two lists: the keys, and the values in the same order.</remarks>
partial class Utils
{
    public static void FillMapByList<K, V>(IReadOnlyList<K> keys, IReadOnlyList<V?> values, Dictionary<K, V> map) where K : notnull
    {
        // Checked before clearing, so a failed call leaves the map as it was. Surplus values are
        // ignored.
        if (values.Count < keys.Count) throw new ArgumentException($"There are {keys.Count} keys, but only {values.Count} values.");
        map.Clear();
        // Null values drop their keys, and the last of equal keys wins: a, b, a with 1, 2, 3 gives
        // a=3, b=2.
        for (var i = 0; i < keys.Count; i++)
            if (values[i] is { } value) map[keys[i]] = value;
    }

    /// <summary>
    /// Ordinal order doesn't depend on the culture: "B" comes before "a".
    /// </summary>
    public static void FillListByMapSort<K, V>(Dictionary<K, V> map, List<K> keys, List<V> values) where K : notnull =>
        Fill(map.OrderBy(pair => pair.Key, typeof(K) == typeof(string) ? (IComparer<K>)StringComparer.Ordinal : null), keys, values);

    static void Fill<K, V>(IEnumerable<KeyValuePair<K, V>> pairs, List<K> keys, List<V> values)
    {
        keys.Clear();
        values.Clear();
        foreach (var (key, value) in pairs)
        {
            if (value == null) continue;
            keys.Add(key);
            values.Add(value);
        }
    }
}
