/*
 * Fills a fixed set of rows from the match's PlayerKillRecorder. WhenCreated makes the rows, then
 * Init finds the recorder and subscribes to its events. Those events, a language change and
 * MeUpdate all lead to UpdateContent, which filters, sorts and rewrites the whole table. Players
 * ranked beyond the last row appear only if they are the local player, in the separate row.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The score table of all players, the best first.</summary>
public sealed class DetailScorePanel : GameUIBase
{
    readonly List<DetailScoreItem> myItemList = [];
    PlayerKillRecorder? myRecorder;

    public SceneObject myItemPrefab, myGrid;
    public int myMaxItem;

    /// <summary>A separate row for the local player, with the rank in the table.</summary>
    public DetailScoreItem? mySelfRankItem;

    public bool myContainsFriend, myContainsEnermy;

    /// <summary>Whether to sort by score instead of knock-outs.</summary>
    public bool mySortByScore;

    /// <summary>Whether the table is updated during the match.</summary>
    public bool myUpdate = true;

    protected override void WhenCreated()
    {
        for (var i = 0; i < myMaxItem; i++) myItemList.Add(UIUtils.Instantiate(myItemPrefab, myGrid).Get<DetailScoreItem>()!);
    }

    public override void Init()
    {
        base.Init();
        myRecorder = MeManager.MainGame!.GetPart<PlayerKillRecorder>();
        if (myUpdate && myRecorder != null)
        {
            this.Listen(myRecorder, nameof(myRecorder.OnGameDataAdd), UpdateContent);
            this.Listen(myRecorder, nameof(myRecorder.OnGameDataRemove), UpdateContent);
            this.Listen(myRecorder, nameof(myRecorder.OnGameDataUpdated), UpdateContent);
        }
        this.WhenLanguageChanges(UpdateContent);
        UpdateContent();
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current) => UpdateContent();

    void UpdateContent()
    {
        // The panel outlives its match until the scene is unloaded.
        if (myRecorder == null || MeManager.MainGame == null) return;
        // Filtering comes before ranking, so a side whose flag is off takes up no ranks.
        var list = (from data in myRecorder.CharacterGameDataDict.Values
            where data != null && (data.Faction == MeManager.Faction ? myContainsFriend : myContainsEnermy)
            select data).ToList();
        list.Sort(mySortByScore ? SortByScore : SortByKill);
        // Stays -1 for an observer or if the own team is filtered out; the separate row then keeps
        // its content.
        var ownIndex = MeManager.MainCharacterEntity is { } me ? list.FindIndex(data => data.CharacterId == me.Id) : -1;
        if (ownIndex >= 0) mySelfRankItem?.Refresh(list[ownIndex], ownIndex + 1);
        foreach (var (i, item) in myItemList.Index())
        {
            item.Obj.Active = i < list.Count;
            if (i < list.Count) item.Refresh(list[i], i + 1);
        }
    }

    /// <summary>
    /// The sides are swapped to put high values first, except for DieCount, where fewer is better:
    /// with equal score and knock-outs, 2 comes before 5.
    /// </summary>
    static int SortByScore(CharacterGameData l, CharacterGameData r) =>
        (r.Score, r.KillCount, l.DieCount).CompareTo((l.Score, l.KillCount, r.DieCount));

    static int SortByKill(CharacterGameData l, CharacterGameData r) =>
        (r.KillCount, r.HelpCount, l.DieCount).CompareTo((l.KillCount, l.HelpCount, r.DieCount));
}
