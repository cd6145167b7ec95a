using System.Collections;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Connects the client to the program that hosts it, if there is one. Without a host, the player uses an account of this machine: its name
/// is derived from the machine, and its password is generated once and stored where only the user can read it.
/// </summary>
public sealed class DeviceManager : Component
{
    const int PasswordLength = 24;

    /// <summary>Larger than any photo.</summary>
    const int MaxImageBytes = 50_000_000;

    public static DeviceManager Instance { get; private set; } = null!;

    public static IDeviceHost? Host { get; set; }

    /// <summary>Name of the account to play with, or null for the machine's own account.</summary>
    public static string? UserName { get; set; }

    /// <summary>Raised with the content of the image file that the player has picked.</summary>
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

    /// <summary>Requests the player's account, which <see cref="OnLogin"/> delivers, possibly before this method returns.</summary>
    public void Login()
    {
        if (Host != null) Host.Login();
        else if (UserName != null) loginCallback(ToAccountJson(UserName, GetOrCreatePassword(UserName)));
        else SetAndroidIdentityAsAccount();
    }

    /// <summary>Logs the player out. Without a host, the machine's account is provided again immediately for the next login.</summary>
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

    /// <summary>Lets the player pick an image, from the host's album or, without a host, from a file.</summary>
    public void OpenAlbum()
    {
        if (Host != null) Host.OpenAlbum();
        else Run(PickFile());
    }

    static IEnumerator PickFile()
    {
        var dialog = FileDialog.Open("PNG, JPEG", "png;jpg;jpeg");
        yield return Wait.Until(() => dialog.IsCompleted);
        if (dialog.Exception?.InnerException is { } error)
        {
            LogUtils.Info(error.Message);
            MessageDialog.PopupTranslated("msg_no_file_dialog");
        }
        else if (dialog.Result is { } file && new FileInfo(file).Length <= MaxImageBytes)
            OnPick?.Invoke(File.ReadAllBytes(file));
    }

    public static string GetIP(string ip) => ip;
    public static string GetLanguage() => Device.Languages is [var first, ..] ? first : "";
    public static string GetIdentityIDOfAndroid() => SDKUtils.GetIdentityIDOfAndroid();

    // Callbacks that hosts know by these names. If the data is invalid, the error is logged and nothing changes.

    public void loginCallback(string account)
    {
        LogUtils.Info("loginCallback:");
        SafeInvoke.Run(() => OnLogin?.Invoke(account));
    }

    public void logoutCallBack(string text)
    {
        LogUtils.Info("logoutCallBack:");
        OnLogout?.Invoke(text);
    }

    public void PickImageCallback(string base64)
    {
        LogUtils.Info("PickImageCallback");
        SafeInvoke.Run(() => OnPick?.Invoke(Convert.FromBase64String(base64)));
    }

    /// <summary>
    /// Logs in with the account of this machine. Its name contains a hash of the password, so a player who has lost the password gets a new
    /// account instead of being locked out of the old one.
    /// </summary>
    public void SetAndroidIdentityAsAccount()
    {
        var id = FindIdentity();
        if (FindPassword(id) is { } storedPassword) PasswordStore.Save(id, storedPassword);
        var password = GetOrCreatePassword(id);
        loginCallback(ToAccountJson(MakeAccountName(id, password), password));
    }

    /// <summary>
    /// Returns the identity under which the player's password is stored. The machine's own identity changes with a new operating system,
    /// another machine or user name, or when the data folder moves to another machine; the player then keeps the previous identity.
    /// </summary>
    static string FindIdentity()
    {
        var machineId = SDKUtils.GetIdentityIDOfAndroid();
        // If several identities have a password, prefer the machine's own, then the one that was used last.
        string[] otherIds = [ConnectManager.LastUserName.Split('-')[0], .. PasswordStore.UserNames];
        return otherIds.Where(IsIdentity).Prepend(machineId).FirstOrDefault(static id => FindPassword(id) != null) ?? machineId;

        static bool IsIdentity(string name) => name.Length == 32 && name.All(char.IsAsciiHexDigitUpper);
    }

    /// <summary>
    /// Returns the password of an identity, or null if there is none. Also looks under the full account name, where a login stores it.
    /// </summary>
    static string? FindPassword(string id)
    {
        var lastUserName = ConnectManager.LastUserName;
        return PasswordStore.Find(id) ?? (lastUserName.StartsWith($"{id}-") ? PasswordStore.Find(lastUserName) : null);
    }

    /// <summary>Returns an account name that contains a hash of the password, so that no other player can have the same name.</summary>
    public static string MakeAccountName(string name, string password)
    {
        var hash = SHA256.HashData(Encoding.UTF8.GetBytes(password));
        return $"{name}-{Convert.ToHexString(hash)[..6]}";
    }

    /// <summary>Logs in with a new account, for a player whose password doesn't match the old one.</summary>
    public void LogInWithNewAccount(string userName, string password) =>
        loginCallback(ToAccountJson(MakeAccountName(userName, password), password));

    static string ToAccountJson(string userName, string password) => JsonSerializer.Serialize(new AccountData(userName, password));

    /// <summary>Returns the password that is stored on this machine for a name, or creates one.</summary>
    static string GetOrCreatePassword(string name) =>
        PasswordStore.Find(name) ?? PasswordStore.GetOrAdd(name, RandomNumberGenerator.GetHexString(PasswordLength));
}
