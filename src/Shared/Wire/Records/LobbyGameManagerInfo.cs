namespace Common;

/// <summary>A node that runs matches, and the load it bears.</summary>
public class LobbyGameManagerInfo : MySerializable
{
    public int Index;
    public string Ip;
    public int Port, NodeId, Handle, Weight, CpuUsage;

    /// <summary>Does not travel.</summary>
    public bool Enable = true;

    int count;

    /// <summary>Raised when <see cref="Count"/> changes, also by reading the record anew.</summary>
    public event Action<LobbyGameManagerInfo>? OnCountUpdate;

    /// <summary>How many matches run there.</summary>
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
        var running = count;
        w.Int32(ref running);
        if (w.IsReading) Count = running;
        w.Int32(ref CpuUsage);
    }
}
