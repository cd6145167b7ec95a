namespace Common;

public enum LogType { Debug, Info, Warn, Error }

/// <summary>A line from a client's log.</summary>
public class LogRequest : RequestData
{
    public LogType LogType;
    public string UserName, Name, Msg;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref LogType);
        w.String(ref UserName);
        w.String(ref Name);
        w.String(ref Msg);
    }
}

public class SqlUpdateSelfRequest : RequestData;

/// <summary>Code for a hot fix and its hash. The game never runs it.</summary>
public class HotFixRequest : RequestData
{
    public string hash = "";
    public byte[]? bytes;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref hash);
        w.Bytes(ref bytes);
    }
}

public class ProfilerDataArray : RequestData;
