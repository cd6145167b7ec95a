using Common;

namespace Server;

/// <summary>The requests that a service answers, by number: the record that each carries, its handler and who may send it.</summary>
/// <typeparam name="TCaller">The type by which the service identifies the sender.</typeparam>
sealed class RequestTable<TCaller>
{
    readonly Dictionary<int, (Type Record, Func<TCaller, object?, Reply> Handle)> requests = [];

    /// <summary>The numbers of all requests, and the type of record that each carries.</summary>
    public IEnumerable<(int Number, Type Record)> RequestTypes => requests.Select(request => (request.Key, request.Value.Record));

    /// <param name="checkPermission">Checks whether the sender has permission. Returns 0 or an error code.</param>
    public void Add<T>(int number, Func<TCaller, T, Reply> handle, Func<TCaller, int>? checkPermission = null) where T : RequestData =>
        requests.Add(number, (typeof(T), (caller, data) =>
        {
            if (data is not T request) return ErrCode.ERR_INVALID_DATA;
            return checkPermission?.Invoke(caller) is > 0 and var errorCode ? errorCode : handle(caller, request);
        }));

    /// <summary>Adds a request that has no record, or whose record doesn't matter.</summary>
    public void Add(int number, Func<TCaller, Reply> handle, Func<TCaller, int>? checkPermission = null) =>
        requests.Add(number, (typeof(RequestData), (caller, _) =>
            checkPermission?.Invoke(caller) is > 0 and var errorCode ? errorCode : handle(caller)));

    /// <summary>Answers a request. Unknown requests get an error code, because clients can't continue without a reply.</summary>
    public Reply Handle(TCaller caller, int number, object? data) =>
        requests.TryGetValue(number, out var request) ? request.Handle(caller, data) : ErrCode.ERR_INVALID_MSGTYPE;
}
