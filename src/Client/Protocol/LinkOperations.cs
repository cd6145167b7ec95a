using Common;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>Logs in with the account service.</summary>
public static class OperLogin
{
    public static void DoOperation(string name, string password, Action<AAALoginResponse?, int> callback) =>
        GameNetUtils.AAARPC(ReqType.AAA_LOGIN,
            new AAALoginRequest { UserName = name, Password = password, Version = VersionManager.Instance.Version },
            LinkOperation.RequireResponse(callback));
}

/// <summary>Registers an account and reports the hardware that the game runs on.</summary>
public static class OperRegister
{
    public static void DoOperation(string name, string password, Action<AAARegisterResponse?, int> callback) =>
        GameNetUtils.AAARPC(ReqType.AAA_REGISTER, new AAARegisterRequest
        {
            UserName = name, Password = password,
            Version = VersionManager.Instance.Version, Channel = ClientConfigManager.Instance.Channel ?? "",
            DeviceModel = DeviceInfo.Model, DeviceType = DeviceInfo.Type, OperatingSystem = DeviceInfo.OperatingSystem,
            ProcessorType = DeviceInfo.ProcessorType, ProcessorCount = DeviceInfo.ProcessorCount, MemorySize = DeviceInfo.MemorySize,
            GraphicsDeviceName = Device.GraphicsName, GraphicsMemorySize = Device.GraphicsMemoryMegabytes,
            GraphicsShaderLevel = Device.OpenGlVersion,
        }, LinkOperation.RequireResponse(callback));
}

/// <summary>Identifies the player to the player server with the cookie from the login.</summary>
public static class OperPMConnect
{
    public static void DoOperation(int playerId, int cookie, Action<ResponseData?, int>? callback = null) =>
        LinkOperation.Connect(nameof(OperPMConnect), GameNetUtils.PlayerManagerRpc, ReqType.PM_CONNECT, playerId, cookie, callback);
}

/// <summary>Identifies the player again after the connection was lost.</summary>
public static class OperPMReconnect
{
    public static void DoOperation(int playerId, int cookie, Action<ResponseData?, int>? callback = null) =>
        LinkOperation.Connect(nameof(OperPMReconnect), GameNetUtils.PlayerManagerRpc, ReqType.PM_RECONNECT, playerId, cookie, callback);
}

/// <summary>Identifies the player to the game server with the cookie from the lobby, also after the connection was lost.</summary>
public static class OperGaMaConnect
{
    public static void DoOperation(int playerId, int cookie, Action<ResponseData?, int>? callback = null) =>
        LinkOperation.Connect(nameof(OperGaMaConnect), GameNetUtils.GameManagerRpc, ReqType.GAMA_CONNECT, playerId, cookie, callback);
}

/// <summary>Pings the player server. The caller measures the time.</summary>
public static class OperPing
{
    public static void DoOperation(Action<PlayerPingResponse?, int> callback) =>
        GameNetUtils.PlayerRPC(ReqType.PLAYER_PING, new PlayerPingRequest(),
            (data, errCode) => callback(data as PlayerPingResponse, errCode));
}

static class LinkOperation
{
    /// <summary>
    /// Wraps a callback. If a successful response contains no record, the callback receives <see cref="ErrCode.NO_RESPONSE"/>.
    /// </summary>
    public static NetCore.NetCallBack RequireResponse<T>(Action<T?, int> callback) where T : ResponseData => (data, errCode) =>
    {
        var answer = data as T;
        callback(answer, answer == null && errCode == 0 ? ErrCode.NO_RESPONSE : errCode);
    };

    public static void Connect(
        string name, Action<int, RequestData, NetCore.NetCallBack?> router, int reqType,
        int playerId, int cookie, Action<ResponseData?, int>? callback)
    {
        LogUtils.Info(name);
        router(reqType, new IntArrayRequest { ValArray = [playerId, cookie] }, Operation.CreateCallback(name, callback));
    }
}
