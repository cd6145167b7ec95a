namespace Common;

/// <summary>Reads tables that configuration files store as two lists, one of keys and one of values.</summary>
static class Pairs
{
    /// <summary>Combines the lists. Surplus values are ignored; any other mismatch throws an exception.</summary>
    public static Dictionary<TKey, int> ToDictionary<TKey>(IReadOnlyList<TKey>? keys, IReadOnlyList<int> values, string name)
        where TKey : notnull
    {
        if (keys == null) throw new InvalidDataException($"{name} is missing");
        if (values.Count < keys.Count) throw new InvalidDataException($"{name} has {keys.Count} keys but only {values.Count} values");
        var pairs = new Dictionary<TKey, int>(keys.Count);
        for (var i = 0; i < keys.Count; i++)
            if (!pairs.TryAdd(keys[i], values[i])) throw new InvalidDataException($"{name} contains {keys[i]} twice");
        return pairs;
    }

    /// <summary>Returns the value at the index of a key, or 0 if the key or its value is missing.</summary>
    public static int GetValue<TKey>(TKey key, TKey[] keys, int[] values)
    {
        var index = Array.IndexOf(keys, key);
        return index >= 0 && index < values.Length ? values[index] : 0;
    }
}
