namespace Common;

/// <summary>A server node that runs matches, with its load.</summary>
public class LobbyGameManagerInfo : MySerializable
{
    public int Index;
    public string Ip;
    public int Port, NodeId, Handle, Weight, CpuUsage;

    /// <summary>Not serialised.</summary>
    public bool Enable = true;

    int count;

    /// <summary>Raised when <see cref="Count"/> changes, including when the record is read again.</summary>
    public event Action<LobbyGameManagerInfo>? OnCountUpdate;

    /// <summary>Number of matches that the node runs.</summary>
    public int Count
    {
        get => count;
        set
        {
            if (value == count) return;
            count = value;
            OnCountUpdate?.Invoke(this);
        }
    }

    public override void Fields(Serializer w)
    {
        w.Int32(ref Index);
        w.String(ref Ip);
        w.Int32(ref Port);
        w.Int32(ref NodeId);
        w.Int32(ref Handle);
        w.Int32(ref Weight);
        var matchCount = count;
        w.Int32(ref matchCount);
        if (w.IsReading) Count = matchCount;
        w.Int32(ref CpuUsage);
    }
}
