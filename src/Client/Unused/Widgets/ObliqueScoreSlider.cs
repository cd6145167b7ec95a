using Engine;

namespace Client;

/// <summary>Shows a score on a bar with a segment for each point.</summary>
public sealed class ObliqueScoreSlider : ScoreSetter
{
    int myMaxScore;

    /// <summary>Resized to the width of all segments.</summary>
    public SceneObject myRoot;

    /// <summary>Covers the segments of the points that have been reached.</summary>
    public Image mySlider;

    public SceneObject mySegmentPrefab, myGrid;

    /// <summary>
    /// The first segment is <see cref="myGridSize"/> wide, and each further segment adds <see cref="myExtendSize"/>. The margin at each end
    /// is <see cref="myGap"/>.
    /// </summary>
    public float myGap, myGridSize = 25, myExtendSize = 13.7f;

    /// <summary>The score and the maximum for a preview of the bar.</summary>
    public int myValue, myMax;

    public void Set() => SetScore(myValue);
    public void SetMax() => Init(myMax);

    public override void Init(int maxScore)
    {
        myMaxScore = maxScore;
        myRoot.Area!.Width = myGridSize + (maxScore - 1) * myExtendSize + 2 * myGap;
        UIUtils.DestroyChildren(myGrid);
        for (var i = 0; i < maxScore; i++) UIUtils.Instantiate(mySegmentPrefab, myGrid).Active = true;
    }

    public override void SetScore(int score)
    {
        var area = mySlider.Obj.Area!;
        if (score <= 0) (area.Width, area.Height) = (0, 0);
        else
        {
            mySlider.SetNativeSize();
            area.Width += (Math.Max(1, Math.Min(score, myMaxScore)) - 1) * myExtendSize;
        }
    }
}
