using Common;

namespace Client;

/// <summary>Asks for another name. The own record takes it when the server agrees.</summary>
public static class OperPlayerChangeName
{
    public static void DoOperation(string name, Action<ResponseData?, int>? callback, Action<ResponseData?, int>? errorCallback) =>
        Operation.Ask<ResponseData>(nameof(OperPlayerChangeName), ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = name },
            (reply, errCode) =>
            {
                if (errCode != 0)
                {
                    errorCallback?.Invoke(reply, errCode);
                    return;
                }
                if (MeManager.MainPlayer is { } player) player.Name = name;
                callback?.Invoke(reply, errCode);
            });
}
