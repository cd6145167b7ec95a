using Engine;

namespace Client;

/// <summary>A message from the developers. It links to the players' community and to a questionnaire.</summary>
public sealed class MailPanel : Component
{
    public Button myEnterQQBtn, myQuestionnaireBtn;

    static ChannelConfig Config => ChannelManager.Instance.Config;

    protected override void WhenCreated()
    {
        myEnterQQBtn.Clicked += OnEnterQQGroup;
        myQuestionnaireBtn.Clicked += OnOpenQuestionnaire;
    }

    static void OnEnterQQGroup()
    {
        if (SettingManager.Instance.Language == "zh_CN") ShowGroupNumber();
        else WebPage.Open(Config.SocialPage);
    }

    public static void ShowGroupNumber() => MessageDialog.Popup($"请加入Tumblix讨论QQ群: {Config.GroupNumber}");

    public void OnCloseMail() => WindowManager.Instance.Close(Obj);

    static void OnOpenQuestionnaire() => WebPage.Open(Config.QuestionnairePage);
}
