using Common;
using Engine;

namespace Client;

/// <summary>The badge of a rank: the image and name of its grade, and its position within the grade if there are several.</summary>
public sealed class RankSetter : Component
{
    public Image? myImageGrade, myImageRank;
    public Text? myTextGrade;

    public void SetRank(int rank) => Show(rank, myImageGrade, myImageRank, myTextGrade);

    public static void Show(int rank, Image? gradeImage, Image? rankImage, Text? gradeName)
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
        gradeName?.Content = LanguageManager.Instance.GetText($"grade_{grade}");
    }

    static void Show(Image image, string sprite)
    {
        image.Sprite = Resources.Find<Sprite>(sprite);
        image.SetNativeSize();
    }
}
