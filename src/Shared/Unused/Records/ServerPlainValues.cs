/*
 * Carries one or two plain values, or a dictionary of integers, in a request, response or message.
 * Fields first runs the base version, then passes its own values by reference, so that the
 * serializer can assign them as well as read them. The order of these calls is the order of the
 * data, so both ends must share it.
 */
namespace Common;

public class StringResponse : ResponseData
{
    public string Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Val);
    }
}

public class LongRequest : RequestData
{
    public long Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref Val);
    }
}

public class IntResponse : ResponseData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

public class IntDictRequest : RequestData
{
    public Dictionary<int, int> Dict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref Dict, Codecs.Int32, Codecs.Int32);
    }
}

public class IntGameResponse : GameResponseData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

/// <summary>A message with two numbers and no timestamp.</summary>
public class DoubleIntMsg : MessageData
{
    public int Val1, Val2;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        // Both values are Int32, so swapping these calls would still compile but exchange the
        // values.
        w.Int32(ref Val1);
        w.Int32(ref Val2);
    }
}
