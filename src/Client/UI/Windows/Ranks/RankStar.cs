using Common;
using Engine;

namespace Client;

/// <summary>The stars that somebody has gained within his rank: a row of them, or one with a number when they are many.</summary>
public class RankStar : Component
{
    /// <summary>Holds the stars of the row.</summary>
    public SceneObject myGrid;
    public SceneObject myStarPrefab;

    /// <summary>The one that stands for many, and how many.</summary>
    public SceneObject myHugeStar;
    public Text myStarCountText;

    /// <summary>The longest row.</summary>
    public int myMaxStar = 5;

    /// <summary>
    /// Counts all stars together, for lists of several players: there one star of a high rank would stand above four of a lower one.
    /// </summary>
    public bool myCountsAll;

    public void Init(int rank, int allScore)
    {
        var count = PlayerRankManager.Instance.CalcRemainScore(rank, allScore);
        var isMany = count > myMaxStar || myCountsAll;
        (myGrid.Active, myHugeStar.Active) = (!isMany, isMany);
        if (isMany)
        {
            myStarCountText.Content = myCountsAll ? $"{allScore}" : $"x{count}";
            return;
        }
        while (myGrid.Children.Count < count) myStarPrefab.Copy(myGrid);
        for (var i = 0; i < myGrid.Children.Count; i++) myGrid.Children[i].Active = i < count;
    }
}
