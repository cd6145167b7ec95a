namespace Client;

static class PairedListExtensions
{
    /// <summary>
    /// Templates write pairs as two lists in the same order. What stands here where a key stands there; none for an unknown key.
    /// </summary>
    public static T? GetByKey<T, TKey>(this List<T> values, TKey key, List<TKey> keys) where T : class
    {
        var place = keys.IndexOf(key);
        return place < 0 ? null : values[place];
    }
}
