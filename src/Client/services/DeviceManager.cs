using System.Security.Cryptography;
using System.Text.Json;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The way to the program that the client runs in. Without one, the machine itself is the account: its name is the machine's, its password
/// is made once and kept where only the user can read it.
/// </summary>
public sealed class DeviceManager : Component
{
    const int PasswordLength = 24;

    public static DeviceManager? Instance { get; private set; }

    public static IDeviceHost? Host { get; set; }

    /// <summary>Who plays, when it isn't the user of this machine.</summary>
    public static string? UserName { get; set; }

    /// <summary>Raised with the picture that the player has picked.</summary>
    public static event Action<byte[]>? OnPick;

    /// <summary>Raised with the player's account as JSON.</summary>
    public static event Action<string>? OnLogin;

    public static event Action<string>? OnLogout;

    public bool IsIphoneX { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        IsIphoneX = DeviceInfo.Model is "iPhone10,3" or "iPhone10,6";
    }

    protected override void WhenDestroyed() => Instance = null;

    /// <summary>Asks for the player's account. The answer comes through <see cref="OnLogin"/>, perhaps before this returns.</summary>
    public void Login()
    {
        if (Host != null) Host.Login();
        else if (UserName != null) UseAccount(UserName);
        else SetAndroidIdentityAsAccount();
    }

    /// <summary>Logs the player out. The machine's own account is there again at once for the next login.</summary>
    public void Logout()
    {
        if (Host != null)
        {
            Host.Logout();
            return;
        }
        logoutCallBack("");
        Login();
    }

    public void OpenAlbum() => Host?.OpenAlbum();

    public static string GetIP(string ip) => ip;
    public static string GetLanguage() => Device.Languages is [var first, ..] ? first : "";
    public static string GetIdentityIDOfAndroid() => SDKUtils.GetIdentityIDOfAndroid();

    public void loginCallback(string account)
    {
        LogUtils.Info("loginCallback:");
        OnLogin?.Invoke(account);
    }

    public void logoutCallBack(string text)
    {
        LogUtils.Info("logoutCallBack:");
        OnLogout?.Invoke(text);
    }

    public void PickImageCallback(string base64)
    {
        LogUtils.Info("PickImageCallback");
        OnPick?.Invoke(Convert.FromBase64String(base64));
    }

    public void SetAndroidIdentityAsAccount() => UseAccount(SDKUtils.GetIdentityIDOfAndroid());

    void UseAccount(string userName)
    {
        if (ProtectedStorage.Find(userName) is not { } password)
            ProtectedStorage.Keep(userName, password = RandomNumberGenerator.GetHexString(PasswordLength));
        loginCallback(JsonSerializer.Serialize(new AccountData(userName, password)));
    }
}
