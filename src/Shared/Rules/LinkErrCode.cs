namespace Common;

/// <summary>The result codes of the network layer. The game's own codes are above <see cref="ERR_USR_START"/>.</summary>
public class LinkErrCode
{
    public const int
        ERR_NONE = 0,
        ERR_INVALID_NODE = 1,
        ERR_INVALID_HANDLE = 2,
        ERR_INVALID_MSGTYPE = 3,
        ERR_INVALID_SESSION = 4,
        ERR_INVALID_DATA = 5,
        ERR_EXCEPTION = 6,
        ERR_TIME_OUT = 7,
        ERR_USR_START = 100;
}
