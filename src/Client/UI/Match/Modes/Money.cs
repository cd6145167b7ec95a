/*
 * Ranks the participating characters by wealth and displays the result, along with the local
 * player's own money. CharacterMoneyRecorder owns the list and raises OnMoneyRankChanged after
 * each sort. MoneyRecordPanel answers by passing each character and its rank to a reused
 * CharacterMoneyItem, which redraws only what changed. MoneyText works apart from the ranking: it
 * follows the current MyCharacter and listens to that character's money directly.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Ranks the players by their wealth, which includes the price of what they wear.</summary>
[StartOrder(HudOrder.Root)]
public sealed class CharacterMoneyRecorder : GameUIBase
{
    readonly List<CharacterEntity> myRankList = [];

    public event Action? OnMoneyRankChanged;

    /// <summary>The characters of all players, the richest first. Monsters are excluded.</summary>
    public IReadOnlyList<CharacterEntity> RankList => myRankList;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        // The entities already present are added without sorting, and the single UpdateRank at the
        // end orders them all at once.
        foreach (var entity in game.EntityDict.Values) TryAdd(entity);
        this.Listen(game, nameof(game.OnAddEntity), MeManager_MainGame_OnAddEntity);
        this.Listen(game, nameof(game.OnRemoveEntity), MeManager_MainGame_OnRemoveEntity);
        UpdateRank();
    }

    bool TryAdd(GameEntity entity)
    {
        if (entity is not CharacterEntity { IsParticipant: true } character) return false;
        this.Listen(character, nameof(character.OnMoneyUpdated), UpdateRank);
        var actions = character.MyCharacter?.myActionAgent;
        if (actions != null) this.Listen(actions, nameof(actions.OnActionStart), UpdateRank);
        myRankList.Add(character);
        return true;
    }

    void MeManager_MainGame_OnAddEntity(GameEntity entity)
    {
        if (TryAdd(entity)) UpdateRank();
    }

    void MeManager_MainGame_OnRemoveEntity(int id)
    {
        // Remove returns false for a character that was never ranked, such as a monster, so no
        // sort or event follows.
        if (MeManager.MainGame?.Find<CharacterEntity>(id) is not { } character || !myRankList.Remove(character)) return;
        this.StopListening(character);
        this.StopListening(character.MyCharacter?.myActionAgent);
        UpdateRank();
    }

    public void UpdateRank()
    {
        // Comparing r with l gives descending order. The Id settles ties, because List.Sort isn't
        // stable and characters of equal wealth could otherwise swap places. Wealth 50 with Id 3,
        // 50 with Id 7 and 80 with Id 1 end up as Ids 1, 7, 3.
        myRankList.Sort(static (l, r) => (Wealth.Of(r), r.Id).CompareTo((Wealth.Of(l), l.Id)));
        OnMoneyRankChanged?.Invoke();
    }

    /// <summary>Returns the richest character that is still playing, or null if there is none.</summary>
    public CharacterEntity? GetTop1Alive() => myRankList.Find(static character => character.IsPlaying);
}

/// <summary>The richest players, and the local player's rank below them.</summary>
public sealed class MoneyRecordPanel : GameUIBase
{
    readonly List<CharacterMoneyItem> myItemList = [];

    public SceneObject myItemPrefab, myGrid;
    public int myMaxItem;
    public CharacterMoneyRecorder myRecorder;
    public CharacterMoneyItem? mySelfRankItem;

    protected override void WhenCreated()
    {
        for (var i = 0; i < myMaxItem; i++) myItemList.Add(UIUtils.Instantiate(myItemPrefab, myGrid).Get<CharacterMoneyItem>()!);
    }

    public override void Init()
    {
        base.Init();
        // Reads the ranking directly before subscribing, so the panel is filled whether the
        // recorder has sorted its list already or raises its first event later.
        RankChangedHandler();
        this.Listen(myRecorder, nameof(myRecorder.OnMoneyRankChanged), RankChangedHandler);
    }

    void RankChangedHandler()
    {
        var ranks = myRecorder.RankList;
        for (var i = 0; i < myItemList.Count; i++)
        {
            myItemList[i].Obj.Active = i < ranks.Count;
            if (i < ranks.Count) myItemList[i].Refresh(ranks[i], i + 1);
        }
        if (mySelfRankItem == null || MeManager.MainCharacterEntity is not { } me) return;
        // If the local player isn't ranked, FirstOrDefault gives index 0 with a null Item. Only
        // the null tells this from a real first place.
        var ownRank = ranks.Index().FirstOrDefault(rank => rank.Item.Id == me.Id);
        if (ownRank.Item != null) mySelfRankItem.Refresh(ownRank.Item, ownRank.Index + 1);
        // The local player's row is shown only if the list doesn't already contain it.
        mySelfRankItem.Obj.Active = ownRank.Item != null && ownRank.Index >= myItemList.Count;
    }
}

/// <summary>A row of the ranking with a player's name and coins.</summary>
public sealed class CharacterMoneyItem : Component
{
    static readonly Colour offlineColour = new(0.5f, 0.5f, 0.5f, 1);

    CharacterEntity? myCharacter;
    /// <summary>
    /// The -1 makes the first Refresh write the amount even if it is 0.
    /// </summary>
    int rank, money = -1;

    public Colour mySelfColor, mySelfOutlineColor, myEnermyColor, myEnermyOutlineColor, myFriendColor, myFriendOutlineColor;
    public Text myNumText;
    public Text? myNameText, myMoneyText;
    public Image myIcon;

    public Sprite? myTop1Icon, myTop2Icon, myTop3Icon, myOtherIcon;
    public SceneObject? myTopObj;

    public void Refresh(CharacterEntity character, int num)
    {
        if (character != myCharacter) Bind(character);
        if (money != character.Money) ShowMoney(character.Money);
        if (rank != num) ShowRank(num);
    }

    void Bind(CharacterEntity character)
    {
        // Without this, the character shown before would keep changing the colour of a name that
        // is no longer its own.
        this.StopListening();
        myCharacter = character;
        var actions = character.MyCharacter?.myActionAgent;
        if (actions != null)
        {
            this.Listen(actions, nameof(actions.OnActionStart), ActionStartHandler);
            this.Listen(actions, nameof(actions.OnActionEnd), ActionEndHandler);
        }
        if (myNameText == null) return;
        ShowName();
        this.WhenLanguageChanges(ShowName);
        var (colour, outline) = Relations.Of(character) switch
        {
            Relation.Self => (mySelfColor, mySelfOutlineColor),
            Relation.Friend => (myFriendColor, myFriendOutlineColor),
            _ => (myEnermyColor, myEnermyOutlineColor),
        };
        // The character may have gone offline before it was bound, and then no start event would
        // follow, so the current action is checked here.
        myNameText.Colour = actions?.IsCurrentActionType(MyActionType.Offline) == true ? offlineColour : colour;
        myNameText.OutlineColour = outline;
    }

    void ShowName() => myNameText!.Content = DisplayName.Of(myCharacter!);

    void ShowMoney(int coins)
    {
        money = coins;
        myMoneyText?.Content = $"{coins}";
    }

    void ShowRank(int num)
    {
        rank = num;
        var medal = num switch { 1 => myTop1Icon, 2 => myTop2Icon, 3 => myTop3Icon, _ => null };
        myIcon.Sprite = medal ?? myOtherIcon;
        myIcon.Enabled = myIcon.Sprite != null;
        myNumText.Content = $"{num}";
        myNumText.Obj.Active = num > 3;
        myTopObj?.Active = num <= 3;
    }

    void ActionStartHandler(SceneObject obj, BaseAction action)
    {
        if (action.myType == MyActionType.Offline) myNameText?.Colour = offlineColour;
    }

    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action?.myType == MyActionType.Offline) myNameText?.Colour = GameUIRoot.Instance!.GetFactionUIColor(myCharacter!);
    }
}

/// <summary>The player's coins. The text shakes when the amount changes.</summary>
public sealed class MoneyText : GameUIBase
{
    Routine? shakeRoutine;
    Vector3 restPosition;

    public Text myText;
    public float myShakeAmount = 10, myShakeTime = 0.5f;

    protected override void WhenCreated() => restPosition = myText.Obj.LocalPosition;
    /// <summary>
    /// Disabling can cut a shake short, so the text is put back here rather than left off its
    /// place.
    /// </summary>
    protected override void WhenDisabled() => myText.Obj.LocalPosition = restPosition;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        // Leaves the previous character's event before following the new one. The direct call
        // below then shows the current amount without waiting for a change. With no current
        // character, the last text stays.
        this.StopListening(previous?.myCharacterEntity);
        if (current?.myCharacterEntity is not { } me) return;
        this.Listen(me, nameof(me.OnMoneyUpdated), HandleOnMoneyUpdated);
        HandleOnMoneyUpdated(me);
    }

    void HandleOnMoneyUpdated(CharacterEntity character)
    {
        myText.Content = $"{character.Money}";
        // Two shakes at once would both write LocalPosition, so the running one is stopped. A
        // hidden text gets its new content but no shake.
        shakeRoutine?.Stop();
        if (Obj.ActiveInTree) shakeRoutine = Run(Shake());
    }

    System.Collections.IEnumerator Shake()
    {
        var random = Host.Current.Random;
        // The strength falls from 1 to 0 over myShakeTime seconds. With myShakeAmount 10, each
        // axis moves by up to 10 at the start and up to 5 halfway. Offsets are added to
        // restPosition, not to the current position, so they don't build up into a drift.
        for (var left = 1f; left > 0; left -= Time.Delta / myShakeTime)
        {
            var offset = new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, 0);
            myText.Obj.LocalPosition = restPosition + offset * (2 * myShakeAmount * left);
            yield return null;
        }
        myText.Obj.LocalPosition = restPosition;
    }
}
