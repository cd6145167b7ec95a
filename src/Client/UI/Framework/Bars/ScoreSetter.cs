using Engine;

namespace Client;

/// <summary>Shows a score beside the score that ends the match.</summary>
public class ScoreSetter : Component
{
    public virtual void Init(int maxScore) { }
    public virtual void SetScore(int score) { }
}

/// <summary>A score as a share of its most.</summary>
public sealed class ScoreSlider : ScoreSetter
{
    int myMaxScore;

    public Slider mySlider;

    public override void Init(int maxScore) => myMaxScore = maxScore;
    public override void SetScore(int score) => mySlider.Value = myMaxScore == 0 ? 0 : (float)score / myMaxScore;
}
