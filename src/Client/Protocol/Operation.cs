using Common;
using KeelNetClient;

namespace Client;

/// <summary>
/// What all operations have in common: they write to the log what they ask and how it was answered, and read the reply as the record that
/// they expect; one of another kind is none.
/// </summary>
static class Operation
{
    /// <summary>Asks the player server. The answer goes to <paramref name="answered"/> whatever it is.</summary>
    /// <param name="aside">The player needn't wait for the answer.</param>
    public static void Send<T>(
        string name, int reqType, RequestData request, Action<T?, int>? answered, string? log = null, bool aside = false)
        where T : ResponseData
    {
        LogUtils.Info(log ?? name);
        GameNetUtils.PlayerRPC(reqType, request, CreateCallback(name, answered), aside);
    }

    /// <summary>Asks the player server for something that only counts when it agrees.</summary>
    /// <param name="callback">Learns of success, after the step.</param>
    /// <param name="step">What the operation itself changes once the server has agreed.</param>
    /// <param name="failed">Answers a refusal. Without it the player is told the reason.</param>
    /// <param name="quiet">
    /// The player has clicked nothing, as for lists that fill, channels and counts: he needn't wait, and the log gets a refusal.
    /// </param>
    public static void Do<T>(
        string name, int reqType, RequestData request, Action<T?, int>? callback, Action<T?>? step = null,
        Action<T?, int>? failed = null, string? log = null, bool quiet = false)
        where T : ResponseData => Send<T>(name, reqType, request, (reply, errCode) =>
    {
        if (errCode != 0)
        {
            if (failed != null) failed(reply, errCode);
            else if (!quiet) ErrUtils.ShowError(errCode);
            return;
        }
        step?.Invoke(reply);
        callback?.Invoke(reply, 0);
    }, log, aside: quiet);

    /// <summary>Reads a reply and logs its result code.</summary>
    public static NetCore.NetCallBack CreateCallback<T>(string name, Action<T?, int>? answered) where T : ResponseData => (data, errCode) =>
    {
        LogUtils.Info($"{name} response, {errCode}");
        answered?.Invoke(data as T, errCode);
    };

    /// <summary>For a caller who wants no more than to know of it; none for none.</summary>
    public static Action<object?, int>? WithoutReply(this Action? callback) => callback == null ? null : (_, _) => callback();

    /// <summary>For a caller who wants no more than the result code; none for none.</summary>
    public static Action<object?, int>? WithoutReply(this Action<int>? callback) =>
        callback == null ? null : (_, errCode) => callback(errCode);
}
