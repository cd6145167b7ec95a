using Common;
using Engine;

namespace Client;

/// <summary>A table of all grades, with the score that each of them requires.</summary>
public sealed class RankScorePanel : Component
{
    public SceneObject myRankScoreItemPrefab, myLayout;

    protected override void WhenStarted()
    {
        var ranks = PlayerRankManager.Instance;
        var rank = 1;
        foreach (var count in ranks.GradeRankList)
        {
            myRankScoreItemPrefab.Copy<RankScoreItem>(myLayout).Init(rank, rank == 1 ? 0 : ranks.RankScoreList[rank - 2]);
            rank += count;
        }
    }
}

/// <summary>A button that opens the table of grades.</summary>
public sealed class PlayerRankBtn : Component
{
    public Button? myButton;

    protected override void WhenCreated() =>
        (myButton?.Obj ?? Obj).WhenClicked(static () => WindowManager.Instance.Popup(WindowName.RANK_SCORE_PANEL));
}
