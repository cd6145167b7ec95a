namespace Common;

/// <summary>A reply with one text.</summary>
public class StringResponse : ResponseData
{
    public string Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Val);
    }
}

/// <summary>A request with one 64-bit number.</summary>
public class LongRequest : RequestData
{
    public long Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref Val);
    }
}

/// <summary>A reply with one number.</summary>
public class IntResponse : ResponseData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

/// <summary>A request with a table of numbers.</summary>
public class IntDictRequest : RequestData
{
    public Dictionary<int, int> Dict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref Dict, Codecs.Int32, Codecs.Int32);
    }
}

/// <summary>A game-server reply with one number.</summary>
public class IntGameResponse : GameResponseData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

/// <summary>A pushed message with two numbers and no time.</summary>
public class DoubleIntMsg : MessageData
{
    public int Val1, Val2;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val1);
        w.Int32(ref Val2);
    }
}
