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

    void HandleOnRankUpdate(Player player)
    {
        var ranks = PlayerRankManager.Instance;
        var grade = ranks.CalcGradeByRank(player.Rank);
        if (myImageGrade != null) Show(myImageGrade, $"rank/grade_{grade}");
        if (myImageRank != null)
        {
            myImageRank.Obj.Active = ranks.GetGradeRank(grade) != 1;
            if (myImageRank.Obj.Active) Show(myImageRank, $"rank/rank_{(grade < 3 ? 1 : 2)}_{ranks.CalcRemainRank(player.Rank)}");
        }
        if (myTextGrade != null) myTextGrade.Content = LanguageManager.Instance.GetText($"grade_{grade}");
    }

    static void Show(Image image, string sprite)
    {
        image.Sprite = Resources.Find<Sprite>(sprite);
        image.SetNativeSize();
    }
}
