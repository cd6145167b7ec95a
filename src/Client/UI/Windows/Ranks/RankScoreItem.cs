using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A row with the first rank of a grade and the score that it requires. Each array has an entry for each grade.</summary>
public sealed class RankScoreItem : Component
{
    public Image myBg, myRankImg, myScoreImg;
    public Text myRank, myScore;

    /// <summary>The distance between the star and the score.</summary>
    public float myScoreMargin = 3;

    public Vector3[] myRankImgScale = [];
    public Colour[] myBgColor = [], myRankNameColor = [], myScoreColor = [];

    public void Init(int rank, int score)
    {
        var grade = PlayerRankManager.Instance.CalcGradeByRank(rank);
        myBg.Colour = myBgColor[grade - 1];
        myRankImg.Sprite = Resources.Find<Sprite>($"rank/rank_{rank}");
        myRankImg.SetNativeSize();
        myRankImg.Obj.LocalScale = myRankImgScale[grade - 1];
        (myRank.Content, myScore.Content) = (LanguageManager.Instance.GetText($"grade_{grade}"), $"{score}");
        myRank.Colour = myScore.Colour = myRankNameColor[grade - 1];
        myRank.OutlineColour = myScore.OutlineColour = myScoreColor[grade - 1];

        // Centre the star and the number together.
        var (star, number) = (myScoreImg.Obj.Area!.Size.X, myScore.PreferredSize.X);
        var half = (star + number + myScoreMargin) / 2;
        myScoreImg.Obj.LocalPosition = new(star / 2 - half, 0, 0);
        myScore.Obj.LocalPosition = new(star + myScoreMargin + number / 2 - half, 0, 0);
    }
}
