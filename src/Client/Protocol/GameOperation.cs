using Common;

namespace Client;

/// <summary>What becomes of a refused request of a match.</summary>
[Flags]
enum ErrorHandling
{
    None = 0,
    /// <summary>The log tells the result code.</summary>
    Log = 1,
    /// <summary>The caller learns of it.</summary>
    Callback = 2,
}

/// <summary>What the operations of a running match have in common.</summary>
static class GameOperation
{
    /// <param name="answered">Gets the reply, or none if it is no such record, and the result code.</param>
    /// <param name="step">What the operation itself does once the server has agreed.</param>
    public static void Send<T>(int reqType, RequestData request, ErrorHandling refused, Action<T?, int>? answered, Action<T>? step = null)
        where T : GameResponseData => GameNetUtils.GameRPC(reqType, request, (response, errCode) =>
    {
        if (errCode != 0)
        {
            if (refused.HasFlag(ErrorHandling.Log)) LogUtils.Info(errCode);
            if (refused.HasFlag(ErrorHandling.Callback)) answered?.Invoke(response as T, errCode);
            return;
        }
        step?.Invoke((T)response!);
        answered?.Invoke(response as T, 0);
    });

    /// <summary>Starts the action that the server has made for the own character. While the client enters anew there is none.</summary>
    public static void Start(ActionResponse response)
    {
        GameObjectManager.Instance?.AdvanceTo(response.NowTime);
        MeManager.MainCharacterEntity?.WorldObject?.DoAction(response.Action!);
    }
}
