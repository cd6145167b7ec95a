using Common;
using Engine;

namespace Client;

/// <summary>
/// The result of a match in which everybody is ranked individually: the player's rank, marbles or knock-outs, and the rewards.
/// </summary>
public sealed class GameIndividualCompletePanel : ResultPanel
{
    public Text myRank, myKillCount;

    /// <summary>Praise for players in the lower half.</summary>
    public SceneObject myPraise;

    /// <summary>Shown instead of the knock-outs in modes that are decided by marbles.</summary>
    public Text myMarbles, myOtherMarbles;
    public SceneObject myKnockOutPlate, myMarblePlate, myOtherMarblePlate;

    /// <summary>
    /// The first rank, starting at 0, for which each of the three images is shown. The third one is also shown for all other ranks.
    /// </summary>
    public int myGradeRank1, myGradeRank2 = 1, myGradeRank3 = 2;
    public SceneObject myRankImg1, myRankImg2, myRankImg3;

    /// <summary>Shows the rank on the third image, because the image is used for several ranks.</summary>
    public TopIcon? myLaterPlace;

    public SceneObject myModelSlot;

    /// <summary>
    /// Another character beside the player's: one of the winners with a crown or, if the winners aren't known yet, the player's partner.
    /// </summary>
    public SceneObject myOther, myOtherSlot, myCrown;
    public Text myOtherName;

    public int myWinLayer, myLoseLayer;
    public string myEndAnimation = "";

    CharacterCompleteInfo meCharacterInfo;
    CharacterCompleteInfo? otherCharacter;
    UIModel? meModel, otherModel;
    bool otherHasWon;

    public static void Popup(GameCompleteManager result)
    {
        var window = WindowManager.Open<GameIndividualCompletePanel>();
        window.Init(result.MeCharacter!, result.Rank, result.KillCount, result.Win, result.AwardDict, result.MoneyReason);
        window.ShowOther(result);
        window.ShowMarbles(result.Scores);
        var rankCount = result.EndCharacterList.Select(toy => toy.Faction).Distinct().Count();
        window.myPraise.Active = result.Rank * 2 >= rankCount;
    }

    void ShowMarbles((int Own, int Other)? marbles)
    {
        myKnockOutPlate.Active = marbles == null;
        myMarblePlate.Active = myOtherMarblePlate.Active = marbles != null;
        (myMarbles.Content, myOtherMarbles.Content) = ($"{marbles?.Own}", $"{marbles?.Other}");
    }

    /// <summary>Shows the other character. Players who are out before the others don't know yet who wins.</summary>
    void ShowOther(GameCompleteManager result)
    {
        var me = result.MeCharacter!;
        var isKnown = result.EndCharacterList.Exists(toy => toy.Faction == result.WinFaction);
        var faction = isKnown ? result.WinFaction : me.Faction;
        otherCharacter = result.EndCharacterList.Find(toy => toy.Faction == faction && toy.Id != me.Id);
        myOther.Active = myOtherSlot.Active = otherCharacter != null;
        if (otherCharacter == null) return;
        otherHasWon = isKnown;
        myCrown.Active = isKnown;
        myOtherName.Content = DisplayName.Of(otherCharacter.Name);
        otherModel = ShowModel(otherCharacter, myOtherSlot);
    }

    public void Init(
        CharacterCompleteInfo meCharacter, int rank, int killCount, bool win,
        Dictionary<PlayerItemType, int>? awards, Dictionary<MoneyReason, int>? moneyReason)
    {
        meCharacterInfo = meCharacter;
        ShowRankImage(rank);
        myRank.Content = LanguageManager.Instance.FormatText("individual_rank", rank + 1);
        myKillCount.Content = $"{killCount}";
        meModel = ShowModel(meCharacter, myModelSlot);
        if (win) myAnimator.Play(myWinAnimation, myWinLayer);
        else myAnimator.Play(myLoseAnimation, myLoseLayer);
        PlayMusic(win);
        ShowAward(awards, moneyReason);
        // Hide this exit button if there is an award panel, which has its own.
        myCloseBtn.Obj.Active = !myHasAward;
    }

    void ShowRankImage(int rank)
    {
        var isFirst = rank >= myGradeRank1 && rank < myGradeRank2;
        var isSecond = rank >= myGradeRank2 && rank < myGradeRank3;
        myRankImg1.Active = isFirst;
        myRankImg2.Active = isSecond;
        myRankImg3.Active = !isFirst && !isSecond;
        myLaterPlace?.Init(rank + 1);
    }

    protected override void PlayWin()
    {
        Pose(meModel, meCharacterInfo.WinActionId);
        PoseOther();
    }

    protected override void PlayLose()
    {
        Pose(meModel, meCharacterInfo.LoseActionId);
        PoseOther();
    }

    void PoseOther()
    {
        if (otherCharacter != null) Pose(otherModel, otherHasWon ? otherCharacter.WinActionId : otherCharacter.LoseActionId);
    }

    protected override void HandleOnCloseClick()
    {
        if (!myHasAward) Exit();
        else
        {
            myCloseBtn.Interactable = false;
            myAnimator.Play(myEndAnimation);
        }
    }
}
