using Common;
using Engine;

namespace Client;

/// <summary>A button that opens the <see cref="MailPanel"/>, if there is mail. It is marked until the player first clicks it.</summary>
public sealed class OpenMailMsg : PlayerUIBase
{
    public Button myButton;
    public SceneObject? myRedPoint;

    /// <summary>Hidden if the server has no mail.</summary>
    public SceneObject myEntry;

    bool myEnableMail;

    static string SeenKey => $"{MeManager.MainPlayer!.Id}_main_red_pt";

    protected override void WhenCreated() => myButton.Clicked += Click;

    protected override void HandlePlayerUpdate()
    {
        myEntry.Active = ChannelManager.Instance.ShowMail;
        if (!myEntry.Active) return;
        GameNetUtils.PlayerRPC(ReqType.PLAYER_MAIL, new RequestData(), (_, errCode) => HandleMail(errCode));
    }

    void HandleMail(int errCode)
    {
        if (errCode != 0)
        {
            LogUtils.Info($"{nameof(OpenMailMsg)} response, {errCode}");
            return;
        }
        if (!this.IsAlive() || MeManager.MainPlayer == null) return;
        myEnableMail = true;
        myRedPoint?.Active = Preferences.Current.Get(SeenKey, 0) == 0;
    }

    void Click()
    {
        if (MeManager.MainPlayer == null) return;
        Preferences.Current.Set(SeenKey, 1);
        myRedPoint?.Active = false;
        if (myEnableMail) WindowManager.Instance.Popup(WindowName.MAIL_PANEL);
        else MessageDialog.PopupTranslated("mail_empty");
    }
}
