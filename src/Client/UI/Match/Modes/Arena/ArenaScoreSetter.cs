using Engine;

namespace Client;

/// <summary>A row of slots, one for each round that is needed to win. Won rounds are filled.</summary>
public sealed class ArenaScoreSetter : ScoreSetter
{
    public int myMaxScore { get; private set; }
    public int myScore { get; private set; }

    public SceneObject[] myScoreObjList = [];

    public override void Init(int maxScore)
    {
        myMaxScore = maxScore;
        for (var i = 0; i < myScoreObjList.Length; i++) myScoreObjList[i].Active = i < maxScore;
    }

    public override void SetScore(int score)
    {
        myScore = score;
        for (var i = 0; i < myScoreObjList.Length; i++) ActiveChildren(myScoreObjList[i], i < score);
    }

    static void ActiveChildren(SceneObject slot, bool active)
    {
        foreach (var child in slot.Children) child.Active = active;
    }
}
