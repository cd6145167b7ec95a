using Engine;

namespace Client;

/// <summary>Base class for displays that show a score next to the score that ends the match.</summary>
public class ScoreSetter : Component
{
    public virtual void Init(int maxScore) { }
    public virtual void SetScore(int score) { }
}

/// <summary>Slider that shows a score as a fraction of the maximum.</summary>
public sealed class ScoreSlider : ScoreSetter
{
    int myMaxScore;

    public Slider mySlider;

    public override void Init(int maxScore) => myMaxScore = maxScore;
    public override void SetScore(int score) => mySlider.Value = myMaxScore == 0 ? 0 : (float)score / myMaxScore;
}
