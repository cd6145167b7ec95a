using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows who has joined while a match is waiting for its players, and counts down when all are there.</summary>
public sealed class GamePrepareUI : GameUIBase
{
    readonly List<MyCharacter> myCharacterList = [];

    /// <summary>The team of each seat. Teams sit together, the player's own first, so that it is clear who plays with whom.</summary>
    int[] mySeatSides = [];

    Game? game;

    public CountdownUI myCountdownUI;
    public SceneObject myCountdownObj;

    /// <summary>The exit button, hidden during the countdown.</summary>
    public SceneObject myExitBtn;

    public Text myStateText, myMaxPlayerText, myCurrentPlayerText;

    /// <summary>Colour of the mode's name within the state text.</summary>
    public Colour myNameColour = Colour.White;

    /// <summary>The image in the frame of each seat. Only as many seats are visible as players can take part.</summary>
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
        this.Listen(me, nameof(me.OnGamePlayerAdd), UpdateSeats);
        this.Listen(me, nameof(me.OnGamePlayerRemove), UpdateSeats);
        ShowState();
        this.WhenLanguageChanges(ShowState);
    }

    /// <summary>Updates the number of seats. A private match has one seat for each player who has joined so far.</summary>
    void UpdateSeats()
    {
        var sides = game!.IsPrivate ? MeManager.Instance.GamePlayerList.Select(static player => player.Faction)
            : game.Info.FactionPlayerCount.SelectMany(static (count, side) => Enumerable.Repeat(side, count));
        mySeatSides = [.. sides.OrderBy(static side => side != MeManager.Faction).ThenBy(static side => side)];
        for (var i = 0; i < mySeatList.Count; i++) mySeatList[i].Obj.Parent!.Parent!.Active = i < mySeatSides.Length;
        myMaxPlayerText.Content = $"{(game.IsPrivate ? MeManager.Instance.GamePlayerList.Count : game.Info.MaxPlayerCount)}";
        ShowCharacters();
    }

    void ShowState()
    {
        var name = UIUtils.ColorText(myNameColour, LanguageManager.Instance.GetText(game!.Info.Name));
        myStateText.Content = LanguageManager.Instance.FormatText("msg_matching", name);
    }

    protected override void WhenDestroyed()
    {
        if (myCountdownObj.IsAlive()) myCountdownObj.Destroy();
    }

    /// <summary>Fades the panel out when the match starts.</summary>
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
        var remaining = myCharacterList.ToList();
        foreach (var (seat, side) in mySeatList.Zip(mySeatSides))
        {
            var toy = remaining.Find(toy => toy.GetFaction() == side);
            seat.Obj.Active = toy != null;
            if (toy == null) continue;
            remaining.Remove(toy);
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
        myCountdownObj.Active = true;
        myCountdownUI.StartCountdown((int)(Const.WAIT_COUNT_DOWN_TIME - TimeManager.Instance.CalcTimeElapsed(game!.WaitCountTime)));
        myExitBtn.Active = false;
    }

    void MainGame_OnWaitCountdownEnd()
    {
        myCountdownObj.Active = false;
        myExitBtn.Active = true;
    }
}
