using Common;
using Engine;

namespace Client;

/// <summary>Shows what a penalty has cost: rank and stars before and after it.</summary>
public sealed class PunishPanel : Component
{
    public RankSetter myRankPre, myRankCur;
    public RankStar myPreRankStar, myCurRankStar;

    /// <summary>Opens before all that the player has won.</summary>
    public static void Popup() => WindowManager.Open<PunishPanel>(queue: OrderedPopupPriority.Normal).Init();

    void Init()
    {
        var (award, player) = (AwardManager.Instance, MeManager.MainPlayer!);
        myRankPre.SetRank(award.PreRank);
        myPreRankStar.Init(award.PreRank, award.GetPreValue(PlayerItemType.Score));
        myRankCur.SetRank(player.Rank);
        myCurRankStar.Init(player.Rank, player.Score);
    }
}
