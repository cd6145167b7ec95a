using System.Text.Json;
using Common;
using Engine;

namespace Client;

/// <summary>The player's account, as provided by the platform.</summary>
public sealed record AccountData(string UserName, string Password);

/// <summary>Requests the player's account from the platform at startup and keeps it for the login.</summary>
public sealed class SDKManager : Component
{
    AccountData? myAccountData;

    public static SDKManager Instance { get; private set; } = null!;

    public string? GetUserName() => myAccountData?.UserName;
    public string? GetPassword() => myAccountData?.Password;

    protected override void WhenCreated()
    {
        Instance = this;
        // Subscribe before requesting the account, because the platform may answer during the call.
        this.Listen(typeof(DeviceManager), nameof(DeviceManager.OnLogin), LoginHandler);
        this.Listen(typeof(DeviceManager), nameof(DeviceManager.OnLogout), LogoutHandler);
    }

    protected override void WhenStarted() => DeviceManager.Instance.Login();

    void LoginHandler(string text)
    {
        if (text != "") myAccountData = JsonSerializer.Deserialize<AccountData>(text);
        LogUtils.Info($"loginHandler:{myAccountData?.UserName}");
    }

    void LogoutHandler(string text)
    {
        LogUtils.Info("LogoutHandler:");
        myAccountData = null;
        ConnectManager.Instance.Leave(null);
        MySceneManager.Instance.EnterLoginScene();
    }
}
