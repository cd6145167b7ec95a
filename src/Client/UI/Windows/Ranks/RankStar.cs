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

    /// <summary>
    /// Whether to show the total number of stars. Lists of several players need it, because a player with one star in a high rank is listed
    /// above another with four stars in a lower rank.
    /// </summary>
    public bool myCountsAll;

    public void Init(int rank, int allScore)
    {
        var count = PlayerRankManager.Instance.CalcRemainScore(rank, allScore);
        var usesHugeStar = count > myMaxStar || myCountsAll;
        (myGrid.Active, myHugeStar.Active) = (!usesHugeStar, usesHugeStar);
        if (usesHugeStar)
        {
            myStarCountText.Content = myCountsAll ? $"{allScore}" : $"x{count}";
            return;
        }
        while (myGrid.Children.Count < count) myStarPrefab.Copy(myGrid);
        for (var i = 0; i < myGrid.Children.Count; i++) myGrid.Children[i].Active = i < count;
    }
}
