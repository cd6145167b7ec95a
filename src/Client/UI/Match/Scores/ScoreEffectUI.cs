using Common;
using Engine;

namespace Client;

/// <summary>The score of a team as a number and a bar, with a mark when the team is about to win.</summary>
public sealed class ScoreEffectUI : Component
{
    int myLastScore = -1;
    SceneObject? myHightScoreObj;

    /// <summary>Whether an announcement about the score is waiting in the shared message line.</summary>
    bool isAnnouncementPending;

    public SceneObject? myHightScoreEffect, myScoreChangeEffect;
    public Text? myText;
    public ScoreSetter? mySlider;
    [TextKey] public string myHighScoreContent = "msg_kill_team";

    public void Init(int maxScore)
    {
        mySlider?.Init(maxScore);
        if (myHightScoreEffect == null || myHightScoreObj != null) return;
        myHightScoreObj = UIUtils.Instantiate(myHightScoreEffect, Obj);
        myHightScoreObj.Active = false;
    }

    /// <param name="delay">Seconds until the star that brings the score lands. Warnings aren't delayed.</param>
    public void UpdateScore(int faction, int score, float delay = 0)
    {
        if (score == myLastScore) return;
        var before = myLastScore;
        myLastScore = score;
        if (delay > 0) this.After(delay, () => Show(score));
        else Show(score);
        if (MeManager.MainGame!.GetPart<FactionScore>()?.Info is not { WarningScores: { Length: > 0 } warnings }) return;
        myHightScoreObj?.Active = score >= warnings[^1];
        var isReached = warnings.Any(warning => before < warning && warning <= score);
        if (isReached && score > GetOtherScore(faction)) Announce(faction, warnings[0]);
    }

    void Show(int score)
    {
        mySlider?.SetScore(score);
        if (score >= 1 && myScoreChangeEffect != null) UIUtils.Instantiate(myScoreChangeEffect, Obj);
        if (myText == null) return;
        myText.Content = $"{score}";
        if (score < 1) return;
        foreach (var tweener in myText.Obj.GetAll<UGUITweener>())
        {
            tweener.ResetToStart();
            tweener.PlayForward();
        }
    }

    /// <summary>
    /// Announces the score in the shared message line. The text is created when the message is shown, so that it is up to date.
    /// </summary>
    void Announce(int faction, int minScore)
    {
        if (isAnnouncementPending) return;
        isAnnouncementPending = true;
        BattleMsgManager.Instance?.ShowMsg(() =>
        {
            isAnnouncementPending = false;
            if (myLastScore < minScore || myLastScore <= GetOtherScore(faction)) return null;
            var texts = LanguageManager.Instance;
            var side = texts.GetText(faction == MeManager.Faction ? "msg_self" : "msg_enermy");
            var text = texts.FormatText(myHighScoreContent, side, myLastScore);
            return UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(faction), text);
        });
    }

    static int GetOtherScore(int faction)
    {
        var game = MeManager.MainGame!;
        foreach (var other in game.Info.Factions)
            if (other != faction) return game.GetPart<FactionScore>()!.GetFactionScore(other);
        return 0;
    }
}
