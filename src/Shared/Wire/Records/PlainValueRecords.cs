/*
 * Carries bare values over the wire for requests, responses and messages that need no record of
 * their own. The same Fields method serves both directions: the serializer takes each field by
 * reference, so it can send the value or overwrite it with the one it reads. Nothing in the data
 * names or tags a field, so the order and width of the calls are the format, and sender and
 * receiver must agree on them. The base class's fields come first in every record here.
 */
namespace Common;

public class BoolRequest : RequestData
{
    public bool Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Val);
    }
}

public class StringRequest : RequestData
{
    public string Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Val);
    }
}

public class BoolResponse : ResponseData
{
    public bool Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Val);
    }
}

public class IntRequest : RequestData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

/// <summary>A request with one unsigned number, such as a chat channel.</summary>
public class UIntRequest : RequestData
{
    public uint Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref Val);
    }
}

public class IntArrayResponse : ResponseData
{
    /// <summary>
    /// Null until it is assigned or read, unlike the list in IntArrayRequest, which starts empty.
    /// </summary>
    public List<int> Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref Val, Codecs.Int32);
    }
}

public class IntArrayRequest : RequestData
{
    public List<int> ValArray = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        // Uses the default count format, not the CountAsByte option that some other records pass;
        // both ends must use the same one.
        w.List(ref ValArray, Codecs.Int32);
    }
}

/// <summary>A message with one number and no timestamp.</summary>
public class IntMsg : MessageData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

public class GameIntMsg : GameMessageData
{
    public int Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Val);
    }
}

/// <summary>A game message with one unsigned number, such as a chat channel.</summary>
public class GameUIntMsg : GameMessageData
{
    public uint Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt32(ref Val);
    }
}

public class GameDulIntMsg : GameMessageData
{
    public int Val1, Val2;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        // Both values are Int32, so swapping these two calls on one side would exchange the
        // numbers without a read error.
        w.Int32(ref Val1);
        w.Int32(ref Val2);
    }
}

public class GameLongMsg : GameMessageData
{
    public long Val;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref Val);
    }
}

/// <summary>A message with a table of numbers, such as weapon experience by class.</summary>
public class IntDictMsg : MessageData
{
    public Dictionary<int, int> Dict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        // The first codec is for the keys, the second for the values.
        w.Dict(ref Dict, Codecs.Int32, Codecs.Int32);
    }
}
