using Common;

namespace Server;

/// <summary>The requests that a service answers, by number: what each carries, who may send it and what it does.</summary>
/// <typeparam name="TCaller">Whom the service knows as sender.</typeparam>
sealed class RequestTable<TCaller>
{
    readonly Dictionary<int, (Type Record, Func<TCaller, object?, Reply> Handle)> requests = [];

    /// <summary>What can be asked: the numbers, and the record that each carries.</summary>
    public IEnumerable<(int Number, Type Record)> RequestTypes => requests.Select(request => (request.Key, request.Value.Record));

    /// <param name="right">Looks whether the sender may: 0, or the code that refuses him.</param>
    public void Add<T>(int number, Func<TCaller, T, Reply> handle, Func<TCaller, int>? right = null) where T : RequestData =>
        requests.Add(number, (typeof(T), (caller, data) =>
        {
            if (data is not T request) return ErrCode.ERR_INVALID_DATA;
            return right?.Invoke(caller) is > 0 and var refusal ? refusal : handle(caller, request);
        }));

    /// <summary>A request whose record, if any, says nothing.</summary>
    public void Add(int number, Func<TCaller, Reply> handle, Func<TCaller, int>? right = null) =>
        requests.Add(number, (typeof(RequestData), (caller, _) => right?.Invoke(caller) is > 0 and var refusal ? refusal : handle(caller)));

    /// <summary>Answers a request; an unknown one with a code too, since whoever waits for an answer can't go on.</summary>
    public Reply Handle(TCaller caller, int number, object? data) =>
        requests.TryGetValue(number, out var request) ? request.Handle(caller, data) : ErrCode.ERR_INVALID_MSGTYPE;
}
