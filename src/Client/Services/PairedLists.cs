namespace Client;

static class PairedLists
{
    /// <summary>
    /// Templates write pairs as two lists in the same order. What stands here where a key stands there; none for an unknown key.
    /// </summary>
    public static T? AtPlaceOf<T, TKey>(this List<T> values, TKey key, List<TKey> keys) where T : class
    {
        var place = keys.IndexOf(key);
        return place < 0 ? null : values[place];
    }
}
