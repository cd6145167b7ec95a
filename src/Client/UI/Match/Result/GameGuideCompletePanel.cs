using Common;
using Engine;

namespace Client;

/// <summary>The result of the tutorial. It is always a success, and shows the rewards.</summary>
public sealed class GameGuideCompletePanel : ResultPanel
{
    public SceneObject myModelSlot;

    CharacterCompleteInfo? me;
    UIModel? model;
    bool myInited;

    public static void Popup(GameCompleteManager result) =>
        WindowManager.Open<GameGuideCompletePanel>().Init(result.MeCharacter, result.AwardDict, result.MoneyReason);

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

    protected override void PlayWin()
    {
        if (me != null) Pose(model, me.WinActionId);
    }

    protected override void PlayLose() { }

    protected override void HandleOnCloseClick() => Exit();
}
