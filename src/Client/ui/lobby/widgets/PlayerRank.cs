using Common;
using Engine;

namespace Client;

/// <summary>The badge of the player's rank: its grade, and the rank within the grade.</summary>
public sealed class PlayerRank : PlayerUIBase
{
    public Image? myImageGrade, myImageRank;
    public Text? myTextGrade;

    protected override void HandlePlayerUpdate() => HandleOnRankUpdate(MeManager.MainPlayer!);
    protected override void HandleLanguageUpdate() => HandleOnRankUpdate(MeManager.MainPlayer!);

    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnRankUpdate), HandleOnRankUpdate);

    void HandleOnRankUpdate(Player player) => RankSetter.Show(player.Rank, myImageGrade, myImageRank, myTextGrade);
}
