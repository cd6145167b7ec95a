using Common;
using Engine;

namespace Client;

/// <summary>
/// The interface of a mode with several rounds. The score is shown between them, and players who are knocked out watch a team mate.
/// </summary>
public class GameTeamArenaUI : GameUI
{
    public ArenaScorePanel myScorePanel;
    public ArenaObserveUI myObserveUI;
    public Shout myShout;

    /// <summary>How long the score is shown after a round, in seconds. Then the shops open, which the score must not cover.</summary>
    const float ScoreTime = 2;

    static GameTeamMatch Game => (GameTeamMatch)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.StartMatchEvent), StartMatchEventHandler);
        this.Listen(Game, nameof(Game.MatchEndEvent), MatchEndHandler);
        myScorePanel.InitScore();
    }

    protected virtual void StartMatchEventHandler()
    {
        MiniMapUI.Instance?.RefreshState();
        myShout.Show(LanguageManager.Instance.GetText("msg_fight"));
        myScorePanel.Obj.Active = false;
        myObserveUI.Close();
    }

    void MatchEndHandler(int winner)
    {
        if (winner < 0)
        {
            ShowMessage("msg_draw");
            return;
        }
        myScorePanel.Obj.Active = true;
        myScorePanel.UpdateText();
        this.After(ScoreTime, () => myScorePanel.Obj.Active = false);
    }

    /// <summary>Hides the score, because the stars at the top already show it and it would cover the decisive knock-out.</summary>
    protected override void HandleOnGameComplete(int winFaction)
    {
        base.HandleOnGameComplete(winFaction);
        myScorePanel.Obj.Active = false;
    }

    protected override void CharacterDieHandler(MyCharacter me, MyGameObject? killer) => myObserveUI.Open(killer);
    protected override void CharacterReliveHandler(MyCharacter me) => myObserveUI.Close();
}

/// <summary>
/// Counts down the last seconds of an undecided round, on the panel between the scores. After that, the team with more health wins.
/// </summary>
public sealed class HealthDecisionClock : GameUIBase
{
    const int CountdownSeconds = 10;

    public SceneObject myDecision, myFight;
    public Text mySeconds;
    public UISound? myTick;

    int secondsLeft;

    protected override void EachFrame()
    {
        var seconds = GetSecondsLeft();
        if (seconds == secondsLeft) return;
        if (secondsLeft == 0) BattleMsgManager.Instance?.ShowMsg(LanguageManager.Instance.GetText("msg_health_decides"));
        if (seconds > 0) myTick?.Play();
        secondsLeft = seconds;
        (myDecision.Active, myFight.Active) = (secondsLeft > 0, secondsLeft == 0);
        mySeconds.Content = $"{secondsLeft}";
    }

    /// <summary>Returns the remaining seconds, or 0 while the countdown isn't shown.</summary>
    static int GetSecondsLeft()
    {
        if (MeManager.MainGame is not GameTeamArena { IsStarted: true, PhaseStartTime: > 0 and var start }) return 0;
        var seconds = (int)MathF.Ceiling(GameTeamArena.MaxRoundSeconds - TimeManager.Instance.CalcTimeElapsed(start));
        return seconds is >= 0 and <= CountdownSeconds ? seconds : 0;
    }
}

/// <summary>A row of slots, one for each round that is needed to win. Won rounds are filled.</summary>
public sealed class ArenaScoreSetter : ScoreSetter
{
    public int myMaxScore { get; private set; }
    public int myScore { get; private set; }

    public SceneObject[] myScoreObjList = [];

    public override void Init(int maxScore)
    {
        myMaxScore = maxScore;
        for (var i = 0; i < myScoreObjList.Length; i++) myScoreObjList[i].Active = i < maxScore;
    }

    public override void SetScore(int score)
    {
        myScore = score;
        for (var i = 0; i < myScoreObjList.Length; i++) ActiveChildren(myScoreObjList[i], i < score);
    }

    static void ActiveChildren(SceneObject slot, bool active)
    {
        foreach (var child in slot.Children) child.Active = active;
    }
}

/// <summary>All players, with the local player's team on the left.</summary>
public class ArenaPlayerPanel : GameUIBase
{
    public SceneObject mySelfGrid, myEnermyGrid, mySelfItemPrefab, myEnermyItemPrefab;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        foreach (var entity in game.EntityDict.Values) AddEntityHandler(entity);
        this.Listen(game, nameof(game.OnAddEntity), AddEntityHandler);
        this.Listen(game, nameof(game.OnRemoveEntity), RemoveEntityHandler);
    }

    void AddEntityHandler(GameEntity entity)
    {
        if (entity is CharacterEntity { IsParticipant: true } character) AddCharacter(character);
    }

    void RemoveEntityHandler(int id)
    {
        if (MeManager.MainGame?.Find<CharacterEntity>(id) is { } character) RemoveCharacter(character);
    }

    /// <summary>Adds a player at the top of the list, but below the local player.</summary>
    public void AddCharacter(CharacterEntity entity)
    {
        if (entity.MyCharacter is not { } character) return;
        var isFriend = entity.Faction == MeManager.Faction;
        var row = UIUtils.Instantiate(isFriend ? mySelfItemPrefab : myEnermyItemPrefab, GetGrid(entity));
        row.SiblingIndex = 0;
        row.Get<ArenaPlayerItemUI>()!.Init(character);
        if (isFriend) mySelfGrid.Children.FirstOrDefault(row => GetCharacter(row) == MeManager.MainCharacter)?.SiblingIndex = 0;
    }

    public void RemoveCharacter(CharacterEntity entity) =>
        GetGrid(entity).Children.FirstOrDefault(row => GetCharacter(row)?.myEntity?.Id == entity.Id)?.Destroy();

    SceneObject GetGrid(CharacterEntity entity) => entity.Faction == MeManager.Faction ? mySelfGrid : myEnermyGrid;
    static MyCharacter? GetCharacter(SceneObject row) => row.Get<ArenaPlayerItemUI>()?.Character;
}

/// <summary>The portrait, name and health of a player. The portrait is grey while the player is knocked out.</summary>
public class ArenaPlayerItemUI : Component
{
    public Text myNameText;
    public Slider? myHPSlider;
    public Image myHeadImage;
    public FadingPlate myPlate;

    public MyCharacter? Character { get; private set; }

    public virtual void Init(MyCharacter character)
    {
        Character = character;
        var entity = character.myCharacterEntity!;
        myNameText.Content = DisplayName.Of(entity);
        this.WhenLanguageChanges(() => myNameText.Content = DisplayName.Of(entity));
        myPlate.IsLocalPlayer = character == MeManager.MainCharacter;
        if (myPlate.IsLocalPlayer) myNameText.Colour = GameUIRoot.Instance!.mySelfColor;
        this.Listen(character, nameof(character.OnDie), () => ShowOut(true));
        this.Listen(character, nameof(character.OnRelive), () => ShowOut(false));
        this.Listen(entity, nameof(entity.OnHpUpdated), () => ShowHealth(entity.Hp));
        myHeadImage.Sprite = ResourceManager.LoadSprite(entity.Info.Icon);
        ShowOut(character.myActionAgent.IsCurrentDie);
        ShowHealth(character.GetHp());
    }

    protected virtual void ShowOut(bool isOut)
    {
        myHeadImage.Material = isOut ? GlobalUIManager.Instance?.myGrayMat : null;
        myPlate.KeepReadable();
    }

    void ShowHealth(int hp)
    {
        myHPSlider?.Value = Formula.Int2Float(hp);
    }
}
