using Common;
using Engine;

namespace Client;

/// <summary>The result of the tutorial. It is always a success, and shows the rewards.</summary>
public sealed class GameGuideCompletePanel : ResultPanel
{
    public SceneObject myModelSlot;

    /// <summary>The text and the icons of the award panel's exit button, which leads to the lobby or on to the first match.</summary>
    public MultiLanguageText myExitText;
    public SceneObject myLobbyIcon, myPlayIcon;

    CharacterCompleteInfo? me;
    UIModel? model;
    bool myInited;

    public static void Popup(GameCompleteManager result)
    {
        var panel = WindowManager.Open<GameGuideCompletePanel>();
        panel.Init(result.MeCharacter, result.AwardDict, result.MoneyReason);
        if (!result.HasLeftTutorial) panel.LeadToFirstMatch();
    }

    /// <param name="character">The character to show, or null for none.</param>
    public void Init(
        CharacterCompleteInfo? character, Dictionary<PlayerItemType, int>? awardDict, Dictionary<MoneyReason, int>? moneyReason)
    {
        if (myInited)
        {
            LogUtils.Error("Init GameGuideCompletePanel duplicate");
            return;
        }
        myInited = true;
        me = character;
        if (character != null) model = ShowModel(character, myModelSlot);
        PlayMusic(win: true);
        ShowAward(awardDict, moneyReason);
        // Hide this exit button if there is an award panel, which has its own.
        myCloseBtn.Obj.Active = !myHasAward;
        myAwardPanel?.Obj.Active = myHasAward;
        myAnimator.Play(myWinAnimation);
    }

    void LeadToFirstMatch()
    {
        myExitText.Show("lobby_play");
        (myLobbyIcon.Active, myPlayIcon.Active) = (false, true);
        myAwardPanel?.myCloseBtn?.Clicked += static () => MatchLauncher.StartsFirstMatch = true;
    }

    protected override void PlayWin()
    {
        if (me != null) Pose(model, me.WinActionId);
    }

    protected override void PlayLose() { }

    protected override void HandleOnCloseClick() => Exit();
}
