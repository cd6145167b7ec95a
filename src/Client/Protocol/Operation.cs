using Common;
using KeelNetClient;

namespace Client;

/// <summary>
/// Shared code for all operations. Logs requests and result codes. If a response isn't of the expected type, the callback receives null.
/// </summary>
static class Operation
{
    /// <summary>Sends a request to the player server. <paramref name="callback"/> is called whether or not the request succeeds.</summary>
    public static void Send<T>(string name, int reqType, RequestData request, Action<T?, int>? callback, string? log = null)
        where T : ResponseData
    {
        LogUtils.Info(log ?? name);
        GameNetUtils.PlayerRPC(reqType, request, CreateCallback(name, callback));
    }

    /// <summary>Sends a request to the player server and handles success and failure separately.</summary>
    /// <param name="callback">Called on success, after <paramref name="applyChanges"/>.</param>
    /// <param name="applyChanges">Applies the operation's local changes on success.</param>
    /// <param name="onError">Called on failure. If null, the player is shown the reason.</param>
    /// <param name="quiet">Whether errors are only logged, for example because the request only fills a list.</param>
    public static void Do<T>(
        string name, int reqType, RequestData request, Action<T?, int>? callback, Action<T?>? applyChanges = null,
        Action<T?, int>? onError = null, string? log = null, bool quiet = false)
        where T : ResponseData => Send<T>(name, reqType, request, (reply, errCode) =>
    {
        if (errCode != 0)
        {
            if (onError != null) onError(reply, errCode);
            else if (!quiet) ErrUtils.ShowError(errCode);
            return;
        }
        applyChanges?.Invoke(reply);
        callback?.Invoke(reply, 0);
    }, log);

    /// <summary>
    /// Requests the content of a list. If the connection is lost before the answer, the request is repeated over the next one, because the
    /// list would stay empty otherwise. Errors are only logged.
    /// </summary>
    public static void Query<T>(string name, int reqType, RequestData request, Action<T?, int>? callback, string? log = null)
        where T : ResponseData
    {
        var (connection, me) = (ConnectManager.Instance, MeManager.Instance);
        var (playerId, requestCount) = (me.PlayerId, 0);
        connection.OnReConnectPlayerSuccess += Ask;
        // After a restart, the server doesn't accept the player's requests until it has sent the player's data with a new handle.
        me.OnPlayerUpdate += Ask;
        Ask();

        void Ask()
        {
            var number = ++requestCount;
            if (playerId == me.PlayerId) Send<T>(name, reqType, request, (reply, errCode) => Answer(number, reply, errCode), log);
            else Forget();
        }

        void Answer(int number, T? reply, int errCode)
        {
            if (number != requestCount) return;
            Forget();
            if (errCode == 0) callback?.Invoke(reply, 0);
        }

        void Forget()
        {
            connection.OnReConnectPlayerSuccess -= Ask;
            me.OnPlayerUpdate -= Ask;
        }
    }

    /// <summary>Creates a callback that logs the result code and passes on the response.</summary>
    public static NetCore.NetCallBack CreateCallback<T>(string name, Action<T?, int>? callback) where T : ResponseData => (data, errCode) =>
    {
        LogUtils.Info($"{name} response, {errCode}");
        callback?.Invoke(data as T, errCode);
    };

    /// <summary>Adapts a callback that needs neither the response nor the result code. Null stays null.</summary>
    public static Action<object?, int>? WithoutReply(this Action? callback) => callback == null ? null : (_, _) => callback();

    /// <summary>Adapts a callback that needs only the result code. Null stays null.</summary>
    public static Action<object?, int>? WithoutReply(this Action<int>? callback) =>
        callback == null ? null : (_, errCode) => callback(errCode);
}
