using Common;
using Engine;

namespace Client;

/// <summary>A letter from the makers of the game. It leads to where players talk, and to their questions.</summary>
public sealed class MailPanel : Component
{
    public Button myEnterQQBtn, myQuestionnaireBtn;

    static ChannelConfig Pages => ChannelManager.Instance.Config;

    protected override void WhenCreated()
    {
        myEnterQQBtn.Clicked += OnEnterQQGroup;
        myQuestionnaireBtn.Clicked += OnOpenQuestionnaire;
    }

    static void OnEnterQQGroup()
    {
        if (SettingManager.Instance.Language == "zh_CN") MessageDialog.Popup($"请加入Tumblix讨论QQ群: {Pages.GroupNumber}");
        else WebPage.Open(Pages.SocialPage);
    }

    static void OnOpenQuestionnaire() => WebPage.Open(Pages.QuestionnairePage);
}

/// <summary>The way to the letter, if there is one. It is marked until the player has looked once.</summary>
public sealed class OpenMailMsg : PlayerUIBase
{
    public Button myButton;
    public SceneObject? myRedPoint;

    /// <summary>All that is there only for the letter.</summary>
    public SceneObject myEntry;

    bool myEnableMail;

    static string SeenKey => $"{MeManager.MainPlayer!.Id}_main_red_pt";

    protected override void WhenCreated() => myButton.Clicked += Click;

    protected override void HandlePlayerUpdate()
    {
        myEntry.Active = ChannelManager.Instance.ShowMail;
        if (!myEntry.Active) return;
        GameNetUtils.PlayerRPC(ReqType.PLAYER_MAIL, new RequestData(), (_, errCode) => HandleMail(errCode), aside: true);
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
