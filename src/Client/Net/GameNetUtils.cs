using Common;
using KeelNetClient;
using static KeelNetClient.NetCore;

namespace Client;

/// <summary>
/// Sends requests, with one method for each service. <see cref="MyEventManager"/> raises events for the requests that the player has to
/// wait for, and for their responses. A request to a service whose handle isn't known yet is dropped.
/// </summary>
public static class GameNetUtils
{
    public delegate void GameRpcCallBack(GameResponseData? response, int errCode);

    static KeelNetwork PlayerLink => MyKeelNetwork.Instance.PlayerNetwork;
    static KeelNetwork GameLink => MyKeelNetwork.Instance.GameNetwork;

    public static void LogRPC(int reqType, RequestData req) => PlayerLink.RPC(Const.LOCAL_LOG_HANDLE, reqType, req, null);

    public static void AAARPC(int reqType, RequestData req, NetCallBack callback) =>
        Send(PlayerLink, Const.AAA_HANDLE, reqType, req, callback);

    /// <param name="inBackground">
    /// Whether the player can continue without waiting for the response. Only for requests that the game repeats on its own, and for images.
    /// </param>
    public static void PlayerRPC(int reqType, RequestData req, NetCallBack? callback, bool inBackground = false) =>
        Send(PlayerLink, MeManager.Instance.PlayerHandle, reqType, req, callback, inBackground);

    public static void PlayerManagerRpc(int reqType, RequestData req, NetCallBack? callback) =>
        Send(PlayerLink, MeManager.Instance.PlayerManagerHandle, reqType, req, callback);

    public static void GameManagerRpc(int reqType, RequestData req, NetCallBack? callback) =>
        Send(GameLink, MeManager.Instance.GameManagerHandle, reqType, req, callback);

    /// <summary>
    /// Sends a request to the running match without blocking the player's input. The response also synchronises the game clock.
    /// </summary>
    public static void GameRPC(int reqType, RequestData req, GameRpcCallBack? callback)
    {
        if (MeManager.Instance is not { GameHandle: >= 0 } me) return;
        var time = Host.Current.Time;
        var sendTime = time.GetTimestamp();
        if (req is GameRequestData request) request.Time = TimeManager.Instance.GetTime();
        GameLink.RPC(me.GameHandle, reqType, req, (data, errCode) =>
        {
            MyEventManager.FirePing((long)time.GetElapsedTime(sendTime).TotalMilliseconds);
            var response = data as GameResponseData;
            if (response is { NowTime: not 0 }) TimeManager.Instance.HandleServerTime(response.NowTime, false);
            else if (response != null) LogUtils.Error($"rep NowTime == 0, rep: {response.SerializeType}");
            SafeInvoke.Run(() => callback?.Invoke(response, errCode));
        });
    }

    static void Send(KeelNetwork link, int handle, int reqType, RequestData req, NetCallBack? callback, bool inBackground = false)
    {
        if (handle < 0) return;
        if (!inBackground) MyEventManager.FireRpc(reqType);
        link.RPC(handle, reqType, req, (data, errCode) =>
        {
            SafeInvoke.Run(() => callback?.Invoke(data, errCode));
            if (!inBackground) MyEventManager.FireRpcResponse(reqType);
        });
    }
}
