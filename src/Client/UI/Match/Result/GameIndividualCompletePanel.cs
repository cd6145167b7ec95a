using Common;
using Engine;

namespace Client;

/// <summary>
/// The result of a match that everybody plays for himself: his place, what he has gathered or knocked out, and what that has brought.
/// </summary>
/// <remarks>Only the upper half is proud of its places. All others have played well, too.</remarks>
public sealed class GameIndividualCompletePanel : ResultPanel
{
    public Text myRank, myKillCount;

    /// <summary>The place of somebody who isn't proud of it.</summary>
    public Text myPlace;

    /// <summary>Takes the place of the knock-outs where coins decide; and those of the toy beside him.</summary>
    public Text myCoins, myOtherCoins;
    public SceneObject myKnockOutPlate, myCoinPlate, myOtherCoinPlate;

    /// <summary>How somebody takes a lower place who has chosen no pose for it.</summary>
    public SceneObject myKindPose;

    /// <summary>
    /// Which picture stands for a place: the first from the first number on, the second from the second on, else the third.
    /// </summary>
    public int myGradeRank1, myGradeRank2 = 1, myGradeRank3 = 2;
    public SceneObject myRankImg1, myRankImg2, myRankImg3;

    /// <summary>The third picture stands for several places, and says which.</summary>
    public TopIcon? myLaterPlace;

    public SceneObject myModelSlot;

    /// <summary>Somebody else beside him: his partner or, when others have won, one of them, who wears a crown.</summary>
    public SceneObject myOther, myOtherSlot, myCrown;
    public Text myOtherName;

    public int myWinLayer, myLoseLayer;
    public string myEndAnimation = "";

    CharacterCompleteInfo meCharacterInfo;
    CharacterCompleteInfo? other;
    UIModel? meModel, otherModel;
    bool otherHasWon, isTopHalf;

    public static void Popup(GameCompleteManager result)
    {
        var window = WindowManager.Open<GameIndividualCompletePanel>();
        window.Init(result.MeCharacter!, result.Rank, result.KillCount, result.Win, result.AwardDict, result.MoneyReason);
        window.ShowOther(result);
        window.ShowCoins(result.Scores);
        window.ShowPlace(result.Rank, result.EndCharacterList.Select(toy => toy.Faction).Distinct().Count());
    }

    void ShowCoins((int Own, int Other)? coins)
    {
        myKnockOutPlate.Active = coins == null;
        myCoinPlate.Active = myOtherCoinPlate.Active = coins != null;
        (myCoins.Content, myOtherCoins.Content) = ($"{coins?.Own}", $"{coins?.Other}");
    }

    /// <param name="rank">From 0 on.</param>
    void ShowPlace(int rank, int places)
    {
        isTopHalf = rank * 2 < places;
        myPlace.Obj.Parent!.Active = !isTopHalf;
        if (isTopHalf) return;
        myRank.Content = LanguageManager.Instance.GetText("well_played");
        myPlace.Content = LanguageManager.Instance.FormatText("place_of", rank + 1, places);
    }

    /// <summary>Whoever is out before the others doesn't know yet who wins.</summary>
    void ShowOther(GameCompleteManager result)
    {
        var me = result.MeCharacter!;
        var isKnown = result.EndCharacterList.Exists(toy => toy.Faction == result.WinFaction);
        var side = isKnown ? result.WinFaction : me.Faction;
        other = result.EndCharacterList.Find(toy => toy.Faction == side && toy.Id != me.Id);
        myOther.Active = myOtherSlot.Active = other != null;
        if (other == null) return;
        otherHasWon = isKnown;
        myCrown.Active = isKnown;
        myOtherName.Content = DisplayName.Of(other.Name);
        otherModel = Show(other, myOtherSlot);
    }

    public void Init(
        CharacterCompleteInfo meCharacter, int rank, int killCount, bool win,
        Dictionary<PlayerItemType, int>? awards, Dictionary<MoneyReason, int>? moneyReason)
    {
        meCharacterInfo = meCharacter;
        ShowRankImage(rank);
        myRank.Content = LanguageManager.Instance.FormatText("individual_rank", rank + 1);
        myKillCount.Content = $"{killCount}";
        meModel = Show(meCharacter, myModelSlot);
        if (win) myAnimator.Play(myWinAnimation, myWinLayer);
        else myAnimator.Play(myLoseAnimation, myLoseLayer);
        PlayMusic(win);
        ShowAward(awards, moneyReason);
        // The prizes have a way out of their own.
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
        PoseForRank(meModel, meCharacterInfo);
        PoseOther();
    }

    void PoseOther()
    {
        if (otherHasWon) Pose(otherModel, other!.WinActionId);
        else if (other != null) PoseForRank(otherModel, other);
    }

    void PoseForRank(UIModel? model, CharacterCompleteInfo toy)
    {
        if (isTopHalf) Pose(model, toy.WinActionId);
        else if (Const.DEF_LOSE_ACTION.Contains(toy.LoseActionId)) Pose(model, myKindPose);
        else Pose(model, toy.LoseActionId);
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
