namespace Common;

/// <summary>Configuration files write a table as two lists, of keys and of values.</summary>
static class Pairs
{
    /// <summary>Joins the lists. Values beyond the keys are ignored; every other mismatch is an error.</summary>
    public static Dictionary<TKey, int> ToDictionary<TKey>(IReadOnlyList<TKey>? keys, IReadOnlyList<int> values, string name)
        where TKey : notnull
    {
        if (keys == null) throw new InvalidDataException($"{name} is missing");
        if (values.Count < keys.Count) throw new InvalidDataException($"{name} has {keys.Count} keys but only {values.Count} values");
        var pairs = new Dictionary<TKey, int>(keys.Count);
        for (var i = 0; i < keys.Count; i++)
            if (!pairs.TryAdd(keys[i], values[i])) throw new InvalidDataException($"{name} names {keys[i]} twice");
        return pairs;
    }

    /// <summary>The value at the place of a key; 0 for a key that isn't there, or has none.</summary>
    public static int ValueOf<TKey>(TKey key, TKey[] keys, int[] values)
    {
        var index = Array.IndexOf(keys, key);
        return index >= 0 && index < values.Length ? values[index] : 0;
    }
}
