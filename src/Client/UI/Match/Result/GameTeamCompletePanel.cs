using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The result of a match between teams. First the player's team poses on its stands, then its best player is shown alone, then the awards
/// follow. The player advances with the buttons.
/// </summary>
public sealed class GameTeamCompletePanel : ResultPanel
{
    /// <summary>Seconds until the curtains are closed.</summary>
    const float CurtainTime = 0.35f;

    /// <summary>How long the best player is announced, in seconds.</summary>
    const float MvpIntroSeconds = 2;

    public string myMvpAnimation = "", myMvpEndAnimation = "";

    /// <summary>Templates and parents for the names of the players in the local player's team and in all others.</summary>
    public SceneObject myMePrefab, myEnemyPrefab, myMeSlot, myEnemySlot;

    /// <summary>The heading above the names of the other players.</summary>
    public MultiLanguageText myOthersWord;

    /// <summary>The camera that shows the player's team.</summary>
    public SceneObject myCamera;

    /// <summary>An effect that blurs the team while the best player is announced.</summary>
    public Component? myBlur;

    /// <summary>A stand for each toy of the player's team. The best player gets the highest one.</summary>
    public SceneObject[] myMeModelSlots = [];

    public SceneObject myMvpModelSlot;

    /// <summary>The panel with the scores of both teams.</summary>
    public SceneObject myScorePlate;
    public Text myOwnScore, myOtherScore;

    /// <summary>Shows how far the team got in modes with waves.</summary>
    public SceneObject myWavePlate;
    public MultiLanguageText myWave;

    /// <summary>The player's own figures: knock-outs, assists, and how often the player was knocked out.</summary>
    public SceneObject myFigures;
    public Text myKillText, myHelpText, myDieText;

    /// <summary>Marks the best player's name.</summary>
    public SceneObject myMeMvpObj;
    public Text myMvpText;
    public Button myCloseMvpBtn;

    public bool myDoPlayMvp;

    readonly List<CharacterCompleteInfo> myCharacterList = [];
    readonly List<UIModel?> myModelList = [];
    UIModel? myMvpModel;
    int myMvpIndex = -1;
    bool myInited, myPlayMvp;

    public static void Popup(GameCompleteManager result) => WindowManager.Open<GameTeamCompletePanel>()
        .Init(result.EndCharacterList, result.MeCharacter!, result.WinFaction, result.AwardDict, result.Mvp, result.MoneyReason);

    public void Init(
        List<CharacterCompleteInfo> characters, CharacterCompleteInfo me, int winFaction,
        Dictionary<PlayerItemType, int>? awards, List<int> mvp, Dictionary<MoneyReason, int>? moneyReason)
    {
        if (myInited)
        {
            LogUtils.Error("Init GameTeamCompletePanel duplicate");
            return;
        }
        myInited = true;
        var win = winFaction == me.Faction;
        PlayState(win ? myWinAnimation : myLoseAnimation);
        PlayMusic(win);
        ShowScores(GameCompleteManager.Instance.Scores);
        ShowWave(GameCompleteManager.Instance.Waves);
        ShowFigures(GameCompleteManager.Instance.Figures);
        foreach (var character in characters)
        {
            var isBest = mvp.Contains(character.Id);
            if (character.Faction != me.Faction) myEnemyPrefab.Copy<CompleteEnemyItem>(myEnemySlot).Init(character, isBest);
            else if (myCharacterList.Count < myMeModelSlots.Length) AddTeamMember(character, isBest);
        }
        ShowOtherNames([.. characters.Where(character => character.Faction != me.Faction)]);
        CentreStands();
        ShowAward(awards, moneyReason);

        if (myMvpIndex >= 0) RaiseMvp();
        else if (myHasAward) ShowPrizes();
    }

    /// <summary>
    /// Shows the other players. Against monsters there are none. In matches with more than two teams, the row has no space for all names,
    /// so only the portraits are shown.
    /// </summary>
    void ShowOtherNames(List<CharacterCompleteInfo> others)
    {
        myEnemySlot.Parent!.Active = others.Count > 0;
        if (others.Select(other => other.Faction).Distinct().Count() <= 1) return;
        myOthersWord.Show("result_others");
        foreach (var item in myEnemySlot.Children) item.Get<CompleteEnemyItem>()!.myNameText.Obj.Active = false;
    }

    void ShowScores((int Own, int Other)? scores)
    {
        myScorePlate.Active = scores != null;
        (myOwnScore.Content, myOtherScore.Content) = ($"{scores?.Own}", $"{scores?.Other}");
    }

    void ShowWave((int Last, int Count)? waves)
    {
        myWavePlate.Active = waves != null;
        if (waves is var (last, count)) myWave.Show("wave_of", last, count);
    }

    void ShowFigures(CharacterGameData? figures)
    {
        myFigures.Active = figures != null;
        (myKillText.Content, myHelpText.Content, myDieText.Content) = ($"{figures?.KillCount}", $"{figures?.HelpCount}", $"{figures?.DieCount}");
    }

    void AddTeamMember(CharacterCompleteInfo character, bool isBest)
    {
        var name = myMePrefab.Copy<CompleteMeItem>(myMeSlot);
        name.Init(character, isBest);
        if (isBest)
        {
            // If there are several best players, the last one is shown.
            myMvpModel?.Obj.Destroy();
            myMvpModel = ShowModel(character, myMvpModelSlot);
            (myMeMvpObj.Parent, myMeMvpObj.LocalPosition) = (name.Obj, Vector3.Zero);
            myMeMvpObj.Active = true;
            myMvpIndex = myCharacterList.Count;
            myMvpText.Content = DisplayName.Of(character.Name);
        }
        myModelList.Add(ShowModel(character, myMeModelSlots[myCharacterList.Count]));
        myCharacterList.Add(character);
    }

    /// <summary>Hides the stands that aren't needed, and centres the others.</summary>
    void CentreStands()
    {
        var stands = myMeModelSlots;
        var count = myCharacterList.Count;
        var step = (stands[^1].LocalPosition.X - stands[0].LocalPosition.X) / (stands.Length - 1);
        for (var i = 0; i < stands.Length; i++)
        {
            stands[i].Active = i < count;
            stands[i].LocalPosition += new Vector3(step * (stands.Length - count) / 2, 0, 0);
        }
    }

    /// <summary>Swaps the heights of the best player's stand and the highest one.</summary>
    void RaiseMvp()
    {
        var best = myMeModelSlots[myMvpIndex];
        var highest = myMeModelSlots.MaxBy(stand => stand.LocalPosition.Y)!;
        var (low, high) = (best.LocalPosition.Y, highest.LocalPosition.Y);
        best.LocalPosition = best.LocalPosition with { Y = high };
        highest.LocalPosition = highest.LocalPosition with { Y = low };
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myCloseMvpBtn.Clicked += HandleOnCloseMvpClick;
    }

    protected override void PlayWin() => PoseAll(character => character.WinActionId);
    protected override void PlayLose() => PoseAll(character => character.LoseActionId);

    void PoseAll(Func<CharacterCompleteInfo, int> action)
    {
        foreach (var (model, character) in myModelList.Zip(myCharacterList)) Pose(model, action(character));
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        if (!myDoPlayMvp || myPlayMvp) return;
        myPlayMvp = true;
        Pose(myMvpModel, myCharacterList[myMvpIndex].MVPActionId);
    }

    protected override void HandleOnCloseClick()
    {
        myCloseBtn.Interactable = false;
        if (myMvpIndex >= 0) Run(OpenPrevMVPPanel(MvpIntroSeconds));
        else if (!myHasAward) Exit();
    }

    /// <summary>Closes the curtains in front of the team, and opens them again with only the best player.</summary>
    IEnumerator OpenPrevMVPPanel(float delayTime)
    {
        WindowManager.Instance.Popup(WindowName.GAME_COMPLETE_MVP_PRE_PANEL);
        PlayState(myMvpAnimation);
        myBlur?.Obj.Active = true;
        myBlur?.Enabled = true;
        yield return Wait.Seconds(CurtainTime);
        myCamera.Active = false;
        for (var i = 0; i < myCharacterList.Count; i++) myMeModelSlots[i].Active = i == myMvpIndex;
        yield return Wait.Seconds(delayTime - CurtainTime);
        WindowManager.Instance.Close(WindowName.GAME_COMPLETE_MVP_PRE_PANEL);
        myBlur?.Enabled = false;
    }

    void HandleOnCloseMvpClick()
    {
        myCloseMvpBtn.Interactable = false;
        if (!myHasAward)
        {
            Exit();
            return;
        }
        myCamera.Active = true;
        for (var i = 0; i < myCharacterList.Count; i++) myMeModelSlots[i].Active = true;
        ShowPrizes();
    }

    /// <summary>Moves the team aside and shows the awards.</summary>
    void ShowPrizes()
    {
        PlayState(myMvpEndAnimation);
        myCloseBtn.Obj.Active = false;
        myAwardPanel!.Obj.Active = true;
    }

    /// <summary>
    /// Plays a state in all layers of the animator. Each layer has its own states, so the animation for a win or defeat continues while the
    /// best player is shown.
    /// </summary>
    void PlayState(string state)
    {
        for (var layer = 0; layer < myAnimator.LayerCount; layer++) myAnimator.Play(state, layer);
    }
}
