namespace Client;

static class PairedListExtensions
{
    /// <summary>
    /// Returns the value that belongs to a key, or null if the key is unknown. Templates store pairs as two lists in the same order.
    /// </summary>
    public static T? GetByKey<T, TKey>(this List<T> values, TKey key, List<TKey> keys) where T : class
    {
        var index = keys.IndexOf(key);
        return index < 0 ? null : values[index];
    }
}
