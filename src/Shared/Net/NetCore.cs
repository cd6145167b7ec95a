using Common;

namespace KeelNetClient;

/// <summary>The constants of the frame format that client and server share, and the functions that build and read a frame's tag.</summary>
public static class NetCore
{
    /// <summary>The first integer of every frame.</summary>
    public const int MAGIC = 0xF0F0F0;

    /// <summary>
    /// The bits of a tag that hold the message type, or on a reply the call number; the remaining bits hold source and sign.
    /// </summary>
    public const int MSG_TYPE_MASK = 0xFFFFFF, MSG_TAG_MASK = ~MSG_TYPE_MASK;

    /// <summary>The bit that distinguishes call numbers from message types.</summary>
    public const int NMD_TEMP = 1 << 23;

    public const int CACHE_HANDLE_COUNT = 200, S_LOG_HANDLE = 200, S_TIMER_HANDLE = 201, S_PROFILER_HANDLE = 202,
        S_HEART_BEAT_HANDLE = 203, INNER_SERVICE_COUNT = 204;

    const int SourceShift = 24, SignShift = 27;

    public enum TAG_SOURCE { SERVICE, TIMER, CONNECTION, OTHER_NODE1, OTHER_NODE2, USR1, USR2, USR3 }

    /// <summary><c>NORMAL</c> messages are neither requests nor replies.</summary>
    public enum TAG_SIGN { NORMAL, REQUEST, REPLY }

    /// <summary>
    /// The message types of the connection itself. The first three are never sent: the client adds them to its own message queue when it is
    /// connected, when it is disconnected, and when an attempt to connect takes too long.
    /// </summary>
    public static class NetMessageType
    {
        public const int CONNECTED = 1, DISCONNECTED = 2, NET_ERROR = 3, START_SERVICE = 10, RETIRE_SERVICE = 11,
            POST_SERVICE = 12, HEART_BEAT = 13, MESSAGE_USR_START = 1000, MESSAGE_USR_MAX = NMD_TEMP - 1;
    }

    /// <summary>The result codes of the connection itself.</summary>
    public class ErrCode : LinkErrCode;

    /// <summary>Receives the record of a reply, or null if it has none, and the result code: 0 for success.</summary>
    public delegate void NetCallBack(object? data, int errCode);

    public delegate void MessageListener(NetMessage msg);

    public static int Tag(int msgType, TAG_SOURCE source, TAG_SIGN sign) =>
        msgType | (int)source << SourceShift | (int)sign << SignShift;

    /// <summary>Whether a tag has any bit of a mask.</summary>
    public static bool IsTag(int msgType, int tag) => (msgType & tag) != 0;

    public static string MsgType2String(int msgType) => msgType.ToString();

    internal static TAG_SOURCE SourceOf(int tag) => (TAG_SOURCE)(tag >> SourceShift & 7);
    internal static TAG_SIGN SignOf(int tag) => (TAG_SIGN)(tag >> SignShift & 3);
    internal static int WithSource(int tag, TAG_SOURCE source) => tag & ~(7 << SourceShift) | (int)source << SourceShift;
    internal static int WithSign(int tag, TAG_SIGN sign) => tag & ~(3 << SignShift) | (int)sign << SignShift;
}
