using Common;

namespace Client;

/// <summary>How to handle a match request that the server has rejected.</summary>
[Flags]
enum ErrorHandling
{
    None = 0,
    /// <summary>Log the result code.</summary>
    Log = 1,
    /// <summary>Pass the result code to the caller's callback.</summary>
    Callback = 2,
}

/// <summary>Shared code for operations in a running match.</summary>
static class GameOperation
{
    /// <param name="callback">Receives the response, or null if it has another type, and the result code.</param>
    /// <param name="applyChanges">
    /// Applies the operation's local changes, before the callback, if the server has accepted the request.
    /// </param>
    public static void Send<T>(
        int reqType, RequestData request, ErrorHandling errorHandling, Action<T?, int>? callback, Action<T>? applyChanges = null)
        where T : GameResponseData => GameNetUtils.GameRPC(reqType, request, (response, errCode) =>
    {
        if (errCode != 0)
        {
            if (errorHandling.HasFlag(ErrorHandling.Log)) LogUtils.Info(errCode);
            if (errorHandling.HasFlag(ErrorHandling.Callback)) callback?.Invoke(response as T, errCode);
            return;
        }
        applyChanges?.Invoke((T)response!);
        callback?.Invoke(response as T, 0);
    });

    /// <summary>
    /// Starts an action that the server has created for the player's character. Does nothing while the client is returning to a match,
    /// because the character doesn't exist yet.
    /// </summary>
    public static void Start(ActionResponse response)
    {
        GameObjectManager.Instance?.AdvanceTo(response.NowTime);
        MeManager.MainCharacterEntity?.WorldObject?.DoAction(response.Action!);
    }
}
