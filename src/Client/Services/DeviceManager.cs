using System.Collections;
using System.Security.Cryptography;
using System.Text;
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

    /// <summary>In bytes. No photo is larger.</summary>
    const int MaxImageBytes = 50_000_000;

    public static DeviceManager Instance { get; private set; } = null!;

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

    /// <summary>Asks for the player's account. The answer comes through <see cref="OnLogin"/>, perhaps before this returns.</summary>
    public void Login()
    {
        if (Host != null) Host.Login();
        else if (UserName != null) HandleLogin(ToAccountJson(UserName, GetOrCreatePassword(UserName)));
        else LogInWithMachineAccount();
    }

    /// <summary>Logs the player out. The machine's own account is there again at once for the next login.</summary>
    public void Logout()
    {
        if (Host != null)
        {
            Host.Logout();
            return;
        }
        HandleLogout("");
        Login();
    }

    /// <summary>Lets the player pick a picture: in his album, or among his files.</summary>
    public void OpenAlbum()
    {
        if (Host != null) Host.OpenAlbum();
        else Run(PickFile());
    }

    static IEnumerator PickFile()
    {
        var choice = FileDialog.Open("PNG, JPEG", "png;jpg;jpeg");
        yield return Wait.Until(() => choice.IsCompleted);
        if (choice.Exception?.InnerException is { } reason)
        {
            LogUtils.Info(reason.Message);
            MessageDialog.PopupTranslated("msg_no_file_dialog");
        }
        else if (choice.Result is { } file && new FileInfo(file).Length <= MaxImageBytes)
            OnPick?.Invoke(File.ReadAllBytes(file));
    }

    public static string GetIP(string ip) => ip;
    public static string GetLanguage() => Device.Languages is [var first, ..] ? first : "";
    public static string GetIdentityIDOfAndroid() => SDKUtils.GetIdentityIDOfAndroid();

    // What the program around the client answers. If it can't be read, the log tells, and all stays as it was.

    public void HandleLogin(string account)
    {
        LogUtils.Info("loginCallback:");
        SafeInvoke.Run(() => OnLogin?.Invoke(account));
    }

    public void HandleLogout(string text)
    {
        LogUtils.Info("logoutCallBack:");
        OnLogout?.Invoke(text);
    }

    public void HandleImagePicked(string base64)
    {
        LogUtils.Info("PickImageCallback");
        SafeInvoke.Run(() => OnPick?.Invoke(Convert.FromBase64String(base64)));
    }

    /// <summary>
    /// The machine itself is the account. Its name goes with the secret, so that whoever has lost that begins anew and isn't locked out.
    /// </summary>
    public void LogInWithMachineAccount()
    {
        var id = FindIdentity();
        if (FindPassword(id) is { } kept) PasswordStore.Save(id, kept);
        var secret = GetOrCreatePassword(id);
        HandleLogin(ToAccountJson(MakeAccountName(id, secret), secret));
    }

    /// <summary>
    /// The machine's identity. A new system or another name gives it another one, and whoever brings his folder along has a new machine: he
    /// keeps the one that he had.
    /// </summary>
    static string FindIdentity()
    {
        var own = SDKUtils.GetIdentityIDOfAndroid();
        // Whoever has moved before may have several: after the machine's own comes the one that was played last.
        string[] others = [ConnectManager.LastUserName.Split('-')[0], .. PasswordStore.UserNames];
        return others.Where(IsIdentity).Prepend(own).FirstOrDefault(static id => FindPassword(id) != null) ?? own;

        static bool IsIdentity(string name) => name.Length == 32 && name.All(char.IsAsciiHexDigitUpper);
    }

    /// <summary>The secret that is kept for an identity. The login has kept it under the whole name, too.</summary>
    static string? FindPassword(string id)
    {
        var last = ConnectManager.LastUserName;
        return PasswordStore.Find(id) ?? (last.StartsWith($"{id}-") ? PasswordStore.Find(last) : null);
    }

    /// <summary>A name that goes with a secret, so that it can't be somebody else's.</summary>
    public static string MakeAccountName(string name, string secret)
    {
        var sum = SHA256.HashData(Encoding.UTF8.GetBytes(secret));
        return $"{name}-{Convert.ToHexString(sum)[..6]}";
    }

    /// <summary>Takes a new account in place of one that the player's password doesn't open.</summary>
    public void LogInWithNewAccount(string userName, string password) => HandleLogin(ToAccountJson(MakeAccountName(userName, password), password));

    static string ToAccountJson(string userName, string password) => JsonSerializer.Serialize(new AccountData(userName, password));

    /// <summary>The password that was made for a name on this machine; a new one the first time.</summary>
    static string GetOrCreatePassword(string name) =>
        PasswordStore.Find(name) ?? PasswordStore.GetOrAdd(name, RandomNumberGenerator.GetHexString(PasswordLength));
}
