/*
 * Fills a fixed set of rows from the recorder's ranking and refreshes them on each
 * OnMoneyRankChanged, with a separate row for a local player whose rank lies beyond them.
 */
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
        // Without a match this is index 0 with a null Item, so Item must be tested before Index is
        // used. With 5 rows, Index 4 is rank 5 and already listed, while Index 5 is rank 6 and
        // needs the extra row.
        var ownRank = ranks.Index().FirstOrDefault(rank => rank.Item.Id == me.Id);
        if (ownRank.Item != null) mySelfRankItem.Refresh(ownRank.Item, ownRank.Index + 1);
        // The local player's row is shown only if the list doesn't already contain it.
        mySelfRankItem.Obj.Active = ownRank.Item != null && ownRank.Index >= myItemList.Count;
    }
}
