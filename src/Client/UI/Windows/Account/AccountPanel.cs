using Engine;

namespace Client;

/// <summary>A window that shows the current account, with the password masked.</summary>
public sealed class AccountPanel : Component
{
    public InputField myUserName, myPassword;

    public static void Popup(string userName, string password) => WindowManager.Open<AccountPanel>().Init(userName, password);

    public void Init(string userName, string password)
    {
        myPassword.Secret = true;
        myUserName.Text = userName;
        myPassword.Text = password;
    }
}
