/*
 * Shows both teams' scores and replaces a changed score by way of a second, animated text.
 * InitScore writes the values at once, while UpdateText starts StartAnim only for a score that
 * differs from the shown one. Disabling the panel falls back to InitScore, so the final values are
 * in place when it is shown again.
 */
using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>The number of rounds that each team has won. Changes are animated.</summary>
public sealed class ArenaScorePanel : Component
{
    public Text mySelfScore, myEnermyScore, mySelfAnim, myEnermyAnim;

    /// <summary>
    /// Looked up on first use and then cached. A null result isn't kept, so the next read tries
    /// again and GetScore returns 0 meanwhile.
    /// </summary>
    FactionScore? FactionScore => field ??= MeManager.MainGame?.GetPart<FactionScore>();

    public void InitScore()
    {
        (mySelfScore.Content, myEnermyScore.Content) = ($"{GetScore(MeManager.Faction)}", $"{GetScore(OpponentFaction)}");
        (mySelfAnim.Obj.Active, myEnermyAnim.Obj.Active) = (false, false);
    }

    public void UpdateText()
    {
        AnimateScore(mySelfScore, mySelfAnim, GetScore(MeManager.Faction));
        AnimateScore(myEnermyScore, myEnermyAnim, GetScore(OpponentFaction));
    }

    /// <summary>
    /// Takes the first faction that isn't the local one, or 0 if there is none.
    /// </summary>
    static int OpponentFaction => MeManager.MainGame!.Info.Factions.FirstOrDefault(static side => side != MeManager.Faction);

    int GetScore(int side) => FactionScore?.GetFactionScore(side) ?? 0;

    void AnimateScore(Text scoreText, Text animatedText, int score)
    {
        // The shown text is the record of the old score: with "1" shown, a score of 2 starts an
        // animation and a score of 1 does nothing.
        if (scoreText.Content != $"{score}") Run(StartAnim(scoreText, animatedText, $"{score}"));
    }

    static IEnumerator StartAnim(Text scoreText, Text animatedText, string score)
    {
        yield return Wait.Seconds(0.5f);
        scoreText.Obj.Active = false;
        animatedText.Content = score;
        animatedText.Obj.Active = true;
        var tweener = animatedText.Obj.Get<UGUITweener>()!;
        // The same tweener plays for each change of this score, so it must be rewound first.
        tweener.ResetToStart();
        tweener.Play(true);
        yield return Wait.Seconds(1);
        scoreText.Content = score;
        (scoreText.Obj.Active, animatedText.Obj.Active) = (true, false);
    }

    /// <summary>Shows the final scores, because a new round may hide the panel during an animation.</summary>
    protected override void WhenDisabled()
    {
        // The player may already have left the match.
        if (MeManager.MainGame == null) return;
        // StartAnim hides the normal text while it runs, so writing the values isn't enough: both
        // texts are also switched on again below.
        InitScore();
        (mySelfScore.Obj.Active, myEnermyScore.Obj.Active) = (true, true);
    }
}
