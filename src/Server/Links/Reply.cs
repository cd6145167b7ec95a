using Common;

namespace Server;

/// <summary>What a request is answered with: a result code, 0 for success, and a record or none.</summary>
readonly record struct Reply(int Code, ResponseData? Data = null)
{
    public static readonly Reply Done = new(0);

    /// <summary>Whoever handles the request answers it when he knows the answer.</summary>
    public static readonly Reply Later = new(-1);

    public static implicit operator Reply(int code) => new(code);
    public static implicit operator Reply(ResponseData data) => new(0, data);
}

/// <summary>A request that waits for its answer.</summary>
readonly record struct Call(Link Link, int Id);
