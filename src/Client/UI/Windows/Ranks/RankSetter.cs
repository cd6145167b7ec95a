using Common;
using Engine;

namespace Client;

/// <summary>The badge of a rank: the image of its grade, its position within the grade if there are several, and its name.</summary>
public sealed class RankSetter : Component
{
    public Image? myImageGrade, myImageRank;
    public Text? myTextRank;

    public void SetRank(int rank) => Show(rank, myImageGrade, myImageRank, myTextRank);

    public static void Show(int rank, Image? gradeImage, Image? rankImage, Text? rankName)
    {
        var ranks = PlayerRankManager.Instance;
        var grade = ranks.CalcGradeByRank(rank);
        if (gradeImage != null) Show(gradeImage, $"rank/grade_{grade}");
        if (rankImage != null)
        {
            rankImage.Obj.Active = ranks.GetGradeRank(grade) != 1;
            var style = grade < 3 ? 1 : 2;
            if (rankImage.Obj.Active) Show(rankImage, $"rank/rank_{style}_{ranks.CalcRemainRank(rank)}");
        }
        rankName?.Content = LanguageManager.Instance.GetText($"rank_{rank}");
    }

    static void Show(Image image, string sprite)
    {
        image.Sprite = Resources.Find<Sprite>(sprite);
        image.SetNativeSize();
    }
}
