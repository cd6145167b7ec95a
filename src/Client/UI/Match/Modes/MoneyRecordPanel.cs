using System.Numerics;
using Common;
using Engine;

namespace Client;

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
        var ownRank = ranks.Index().FirstOrDefault(rank => rank.Item.Id == me.Id);
        if (ownRank.Item != null) mySelfRankItem.Refresh(ownRank.Item, ownRank.Index + 1);
        // The local player's row is shown only if the list doesn't already contain it.
        mySelfRankItem.Obj.Active = ownRank.Item != null && ownRank.Index >= myItemList.Count;
    }
}

/// <summary>The player's marbles. The text shakes when the amount changes.</summary>
public sealed class MoneyText : GameUIBase
{
    Routine? shakeRoutine;
    Vector3 restPosition;

    public Text myText;
    public float myShakeAmount = 10, myShakeTime = 0.5f;

    protected override void WhenCreated() => restPosition = myText.Obj.LocalPosition;
    protected override void WhenDisabled() => myText.Obj.LocalPosition = restPosition;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myCharacterEntity);
        if (current?.myCharacterEntity is not { } me) return;
        this.Listen(me, nameof(me.OnMoneyUpdated), HandleOnMoneyUpdated);
        HandleOnMoneyUpdated(me);
    }

    void HandleOnMoneyUpdated(CharacterEntity character)
    {
        myText.Content = $"{character.Money}";
        shakeRoutine?.Stop();
        if (Obj.ActiveInTree) shakeRoutine = Run(Shake());
    }

    System.Collections.IEnumerator Shake()
    {
        var random = Host.Current.Random;
        for (var left = 1f; left > 0; left -= Time.Delta / myShakeTime)
        {
            var offset = new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, 0);
            myText.Obj.LocalPosition = restPosition + offset * (2 * myShakeAmount * left);
            yield return null;
        }
        myText.Obj.LocalPosition = restPosition;
    }
}
