using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows who is there while a match waits for its players, and counts down when all are.</summary>
public sealed class GamePrepareUI : GameUIBase
{
    /// <summary>So many seconds are too short to read a number.</summary>
    const float MinShownSeconds = 0.2f;

    /// <summary>So many seconds after the count nobody believes any more that the match begins.</summary>
    const float ExitButtonDelay = 3;

    readonly List<MyCharacter> myCharacterList = [];

    /// <summary>The side of each seat. Sides sit together, the own one first, so that one sees who plays with whom.</summary>
    int[] mySeatSides = [];

    Game? game;
    Routine? counting;

    public CountdownUI myCountdownUI;
    public SceneObject myCountdownObj;

    /// <summary>The way out. While it counts down there is none.</summary>
    public SceneObject myExitBtn;

    public Text myStateText, myMaxPlayerText, myCurrentPlayerText;

    /// <summary>Of the mode's name.</summary>
    public Colour myNameColour = Colour.White;

    /// <summary>The picture in the frame of each seat. Only as many seats are seen as can take part.</summary>
    public List<Image> mySeatList = [];

    public Animator myAnimator;
    public string myFadeoutAnim = "fadeout";
    public float myFadeoutTime = 1;

    public override void Init()
    {
        base.Init();
        game = MeManager.MainGame!;
        UpdateSeats();
        foreach (var obj in GameObjectManager.Instance!.myObjectList)
            if (obj is MyCharacter { myCharacterEntity.IsParticipant: true } character) AddCharacter(character);
        this.Listen(game, nameof(game.OnAddEntity), AddEntityHandler);
        this.Listen(game, nameof(game.OnRemoveEntity), RemoveEntityHandler);
        this.Listen(game, nameof(game.OnWaitCountdown), MainGame_OnWaitCountdown);
        this.Listen(game, nameof(game.OnWaitCountdownEnd), MainGame_OnWaitCountdownEnd);
        if (game.WaitCountTime > 0) MainGame_OnWaitCountdown();
        var me = MeManager.Instance;
        foreach (var player in me.GamePlayerList) Follow(player);
        this.Listen(me, nameof(me.OnGamePlayerAdd), (GamePlayerInfo player) =>
        {
            Follow(player);
            UpdateSeats();
        });
        this.Listen(me, nameof(me.OnGamePlayerRemove), () =>
        {
            UpdateSeats();
            // He may have been the one who still chose.
            ShowState();
        });
        ShowState();
        this.WhenLanguageChanges(ShowState);
    }

    /// <summary>A closed match has a seat for each of its players, and they come one after the other.</summary>
    void UpdateSeats()
    {
        var sides = game!.IsPrivate ? MeManager.Instance.GamePlayerList.Select(static player => player.Faction)
            : game.Info.FactionPlayerCount.SelectMany(static (count, side) => Enumerable.Repeat(side, count));
        mySeatSides = [.. sides.OrderBy(static side => side != MeManager.Faction).ThenBy(static side => side)];
        for (var i = 0; i < mySeatList.Count; i++) mySeatList[i].Obj.Parent!.Parent!.Active = i < mySeatSides.Length;
        myMaxPlayerText.Content = $"/{mySeatSides.Length}";
        ShowCharacters();
    }

    void Follow(GamePlayerInfo player)
    {
        this.Listen(player, nameof(player.OnSelectCharacterStart), ShowState);
        this.Listen(player, nameof(player.OnSelectCharacterEnd), ShowState);
    }

    /// <summary>Tells what the match waits for: somebody who still chooses his toy, else more players.</summary>
    void ShowState()
    {
        if (MeManager.Instance.GamePlayerList.Find(static player => player.SelectingCharacter) is { } choosing)
        {
            myStateText.Content = LanguageManager.Instance.FormatText("msg_choosing", DisplayName.Of(choosing.Name));
            return;
        }
        var name = UIUtils.ColorText(myNameColour, LanguageManager.Instance.GetText(game!.Info.Name));
        myStateText.Content = LanguageManager.Instance.FormatText("msg_matching", name);
    }

    protected override void WhenDestroyed()
    {
        if (myCountdownObj.IsAlive()) myCountdownObj.Destroy();
    }

    /// <summary>The match starts.</summary>
    public void Fadeout()
    {
        myAnimator.Play(myFadeoutAnim);
        Obj.Destroy(myFadeoutTime);
        myCountdownObj.Destroy();
    }

    public void AddCharacter(MyCharacter character)
    {
        myCharacterList.Add(character);
        ShowCharacters();
    }

    public void RemoveCharacter(MyCharacter character)
    {
        myCharacterList.Remove(character);
        ShowCharacters();
    }

    void ShowCharacters()
    {
        myCurrentPlayerText.Content = $"{myCharacterList.Count}";
        var standing = myCharacterList.ToList();
        foreach (var (seat, side) in mySeatList.Zip(mySeatSides))
        {
            var toy = standing.Find(toy => toy.GetFaction() == side);
            seat.Obj.Active = toy != null;
            if (toy == null) continue;
            standing.Remove(toy);
            seat.Sprite = Resources.Find<Sprite>(toy.myCharacterEntity!.Info.Icon);
        }
    }

    void AddEntityHandler(GameEntity entity)
    {
        if (entity is CharacterEntity { IsParticipant: true, MyCharacter: { } character }) AddCharacter(character);
    }

    void RemoveEntityHandler(int id)
    {
        var leaving = GameObjectManager.Instance?.GetObject(id);
        if (leaving is MyCharacter { myCharacterEntity.IsParticipant: true } character) RemoveCharacter(character);
    }

    void MainGame_OnWaitCountdown()
    {
        counting?.Stop();
        var elapsed = MathF.Max(0, TimeManager.Instance.CalcTimeElapsed(game!.WaitCountTime));
        counting = Run(CountDown(Const.WAIT_COUNT_DOWN_TIME - elapsed));
        myExitBtn.Active = false;
    }

    /// <summary>
    /// The first second may be a short one, so that the last one ends as the match begins. A number that nobody could read is left out.
    /// </summary>
    IEnumerator CountDown(float left)
    {
        var whole = Math.Max(0, (int)left);
        myCountdownObj.Active = true;
        if (left - whole > MinShownSeconds) myCountdownUI.StartCountdown(whole + 1);
        else myCountdownUI.Init(whole);
        yield return Wait.Seconds(left - whole);
        if (whole > 0)
        {
            myCountdownUI.StartCountdown(whole);
            yield return Wait.Seconds(whole);
        }
        myCountdownObj.Active = false;
        yield return Wait.Seconds(ExitButtonDelay);
        myExitBtn.Active = true;
    }

    void MainGame_OnWaitCountdownEnd()
    {
        counting?.Stop();
        myCountdownObj.Active = false;
        myExitBtn.Active = true;
    }
}
