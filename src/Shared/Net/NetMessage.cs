using static KeelNetClient.NetCore;

namespace KeelNetClient;

/// <summary>A received frame, or an event of the connection itself.</summary>
public sealed class NetMessage(int msgTagType, int session = 0, object? data = null)
{
    /// <summary>The service that the message is for. Only set on servers.</summary>
    public int handle;

    /// <summary>The call number on a request, the result code on a reply.</summary>
    public int session = session;

    /// <summary>The message's record; null if it has none or it could not be read.</summary>
    public object? data = data;

    /// <summary>Type, source and sign in one number.</summary>
    public int msgTagType { get; private set; } = msgTagType;

    public int type => msgTagType & MSG_TYPE_MASK;

    public int msgType
    {
        get => type;
        set => msgTagType = msgTagType & MSG_TAG_MASK | value & MSG_TYPE_MASK;
    }

    public bool isReply => GetSign() == TAG_SIGN.REPLY;
    public bool isNormal => GetSign() == TAG_SIGN.NORMAL;
    public bool IsError => session > 0;

    public TAG_SOURCE GetSource() => SourceOf(msgTagType);
    public TAG_SIGN GetSign() => SignOf(msgTagType);

    public NetMessage Tag(TAG_SOURCE source)
    {
        msgTagType = WithSource(msgTagType, source);
        return this;
    }

    public NetMessage Tag(TAG_SIGN sign)
    {
        msgTagType = WithSign(msgTagType, sign);
        return this;
    }
}
