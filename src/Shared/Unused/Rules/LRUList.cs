namespace Common;

/// <summary>
/// Cache of named byte arrays. When it reaches its memory limit, the least recently used entries are removed first.
/// </summary>
/// <param name="maxMemory">Limit in megabytes. Once it is reached, each new entry removes old ones.</param>
/// <param name="recycleMemory">Megabytes to free each time.</param>
public sealed class LRUList(string name, int maxMemory, int recycleMemory)
{
    const long M = 1048576;

    sealed record Node(string Key)
    {
        public byte[] Data = [];

        /// <summary>Game time in milliseconds after which the entry expires; 0 for never.</summary>
        public long Timeout;
    }

    readonly Dictionary<string, LinkedListNode<Node>> entries = [];

    /// <summary>Entries by last use, the most recent first.</summary>
    readonly LinkedList<Node> order = [];

    public string Name => name;
    public long MaxBytes { get; } = maxMemory * M;
    public long RecycleBytes { get; } = recycleMemory * M;
    public long UsedBytes { get; private set; }

    /// <param name="timeout">Seconds until the entry expires; 0 for never.</param>
    public void Set(string key, byte[] bytes, int timeout)
    {
        if (!entries.TryGetValue(key, out var node))
        {
            if (UsedBytes >= MaxBytes) RecycleMemory();
            entries[key] = node = order.AddFirst(new Node(key));
        }
        MoveForward(node);
        UsedBytes += bytes.Length - node.Value.Data.Length;
        node.Value.Data = bytes;
        node.Value.Timeout = timeout < 1 ? 0 : TimeManager.Instance.GetTime() + timeout * 1000L;
    }

    /// <summary>Returns the data of an entry, or null if there is none or it has expired.</summary>
    public byte[]? Get(string key)
    {
        if (!entries.TryGetValue(key, out var node)) return null;
        if (node.Value.Timeout > 0 && node.Value.Timeout < TimeManager.Instance.GetTime())
        {
            RemoveNode(key);
            return null;
        }
        MoveForward(node);
        return node.Value.Data;
    }

    public void RemoveNode(string key)
    {
        if (!entries.Remove(key, out var node)) return;
        order.Remove(node);
        UsedBytes -= node.Value.Data.Length;
    }

    /// <summary>Frees memory by removing the least recently used entries.</summary>
    public void RecycleMemory()
    {
        if (RecycleBytes <= 0) return;
        var target = UsedBytes - RecycleBytes;
        while (UsedBytes > target && order.Last != null) RemoveNode(order.Last.Value.Key);
    }

    void MoveForward(LinkedListNode<Node> node)
    {
        order.Remove(node);
        order.AddFirst(node);
    }
}
