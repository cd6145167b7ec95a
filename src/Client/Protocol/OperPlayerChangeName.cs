using Common;

namespace Client;

/// <summary>Asks for another name. The own record takes it when the server agrees.</summary>
public static class OperPlayerChangeName
{
    public static void DoOperation(string name, Action<ResponseData?, int>? callback, Action<ResponseData?, int>? errorCallback) =>
        Operation.Do(nameof(OperPlayerChangeName), ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = name }, callback,
            _ => MeManager.MainPlayer?.Name = name, errorCallback);
}
