using Common;
using Engine;

namespace Client;

/// <summary>A window with the effect of a penalty: rank and stars before and after it.</summary>
public sealed class PunishPanel : Component
{
    public RankSetter myRankPre, myRankCur;
    public RankStar myPreRankStar, myCurRankStar;

    /// <summary>Queues the window ahead of the windows that show rewards.</summary>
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
