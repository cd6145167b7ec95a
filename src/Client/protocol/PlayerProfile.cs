using Common;

namespace Client;

/// <summary>What a player changes about himself by asking the server.</summary>
public static class PlayerProfile
{
    extension(Player player)
    {
        public void ChangeName(string name, Action<ResponseData?, int>? successCallback, Action<ResponseData?, int>? errorCallback) =>
            OperPlayerChangeName.DoOperation(name, (reply, errCode) =>
            {
                player.HandleNameChangeSuccess();
                successCallback?.Invoke(reply, errCode);
            }, errorCallback);
    }
}
