using System.Collections.Frozen;
using Common;

namespace KeelNetClient;

/// <summary>The numbers that client and server agree on for every frame, and how a frame's tag is put together.</summary>
public static class NetCore
{
    /// <summary>The first word of every frame.</summary>
    public const int MAGIC = 0xF0F0F0;

    /// <summary>The part of a tag that tells the type, and on a reply the call; the other part tells source and sign.</summary>
    public const int MSG_TYPE_MASK = 0xFFFFFF, MSG_TAG_MASK = ~MSG_TYPE_MASK;

    /// <summary>The mark of a call's number, which keeps it apart from message types.</summary>
    public const int NMD_TEMP = 1 << 23;

    public const int CACHE_HANDLE_COUNT = 200, S_LOG_HANDLE = 200, S_TIMER_HANDLE = 201, S_PROFILER_HANDLE = 202,
        S_HEART_BEAT_HANDLE = 203, INNER_SERVICE_COUNT = 204;

    static readonly FrozenDictionary<int, string> names = typeof(ReqType).GetFields().Concat(typeof(MsgType).GetFields())
        .DistinctBy(field => field.GetRawConstantValue())
        .ToFrozenDictionary(field => (int)field.GetRawConstantValue()!, field => field.Name);

    const int SourceShift = 24, SignShift = 27;

    public enum TAG_SOURCE { SERVICE, TIMER, CONNECTION, OTHER_NODE1, OTHER_NODE2, USR1, USR2, USR3 }

    /// <summary><c>NORMAL</c> is a push or a plain send.</summary>
    public enum TAG_SIGN { NORMAL, REQUEST, REPLY }

    /// <summary>The message types of the links themselves. The first three are also events that a link tells its owner.</summary>
    public static class NetMessageType
    {
        public const int CONNECTED = 1, DISCONNECTED = 2, NET_ERROR = 3, START_SERVICE = 10, RETIRE_SERVICE = 11,
            POST_SERVICE = 12, HEART_BEAT = 13, MESSAGE_USR_START = 1000, MESSAGE_USR_MAX = NMD_TEMP - 1;
    }

    /// <summary>The result codes that the links themselves give.</summary>
    public class ErrCode : LinkErrCode;

    /// <summary>Gets the record of a reply, or none, and the result code: 0 for success.</summary>
    public delegate void NetCallBack(object? data, int errCode);

    public delegate void MessageListener(NetMessage msg);

    public static int Tag(int msgType, TAG_SOURCE source, TAG_SIGN sign) =>
        msgType | (int)source << SourceShift | (int)sign << SignShift;

    /// <summary>Whether a tag and a mask share a bit.</summary>
    public static bool IsTag(int msgType, int tag) => (msgType & tag) != 0;

    /// <summary>The name of a request or message; its number if it has none.</summary>
    public static string MsgType2String(int msgType) => names.GetValueOrDefault(msgType) ?? msgType.ToString();

    internal static TAG_SOURCE SourceOf(int tag) => (TAG_SOURCE)(tag >> SourceShift & 7);
    internal static TAG_SIGN SignOf(int tag) => (TAG_SIGN)(tag >> SignShift & 3);
    internal static int WithSource(int tag, TAG_SOURCE source) => tag & ~(7 << SourceShift) | (int)source << SourceShift;
    internal static int WithSign(int tag, TAG_SIGN sign) => tag & ~(3 << SignShift) | (int)sign << SignShift;
}
