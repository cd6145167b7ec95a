using Common;

namespace Server;

/// <summary>The reply to a request: a result code, which is 0 for success, and possibly a record.</summary>
readonly record struct Reply(int Code, ResponseData? Data = null)
{
    public static readonly Reply Done = new(0);

    /// <summary>Returned by handlers that will answer the request later.</summary>
    public static readonly Reply Later = new(-1);

    public static implicit operator Reply(int code) => new(code);
    public static implicit operator Reply(ResponseData data) => new(0, data);
}

/// <summary>A request that is waiting for its reply, identified by its connection and the client's call number.</summary>
readonly record struct Call(Link Link, int Id);
