using Common;
using Engine;

namespace Client;

/// <summary>The stars that a player has gained within a rank. If there are many, one star with a number replaces them.</summary>
public class RankStar : Component
{
    /// <summary>The parent of the stars.</summary>
    public SceneObject myGrid;
    public SceneObject myStarPrefab;

    /// <summary>Replaces a long row of stars.</summary>
    public SceneObject myHugeStar;
    public Text myStarCountText;

    /// <summary>The maximum number of stars in a row.</summary>
    public int myMaxStar = 5;

    public void Init(int rank, int allScore)
    {
        var count = PlayerRankManager.Instance.CalcRemainScore(rank, allScore);
        var usesHugeStar = count > myMaxStar;
        (myGrid.Active, myHugeStar.Active) = (!usesHugeStar, usesHugeStar);
        if (usesHugeStar)
        {
            myStarCountText.Content = $"x{count}";
            return;
        }
        while (myGrid.Children.Count < count) myStarPrefab.Copy(myGrid);
        for (var i = 0; i < myGrid.Children.Count; i++) myGrid.Children[i].Active = i < count;
    }
}
