/*
 * Shows one team's score as text and an optional bar, with effects when it changes. Init sets the
 * bar's maximum and creates the hidden mark; UpdateScore then redraws through Show, toggles the
 * mark and announces crossed warning scores. It compares with myLastScore throughout, so that
 * field is replaced last.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The score of a team as a number and a bar, with a mark when the team is about to win.</summary>
public sealed class ScoreEffectUI : Component
{
    /// <summary>
    /// With -1, a first score of 0 counts as a change and is drawn.
    /// </summary>
    int myLastScore = -1;
    SceneObject? myHightScoreObj;

    public SceneObject? myHightScoreEffect, myScoreChangeEffect;
    public Text? myText;
    public ScoreSetter? mySlider;
    [TextKey] public string myHighScoreContent = "msg_kill_team";

    public void Init(int maxScore)
    {
        mySlider?.Init(maxScore);
        // Init can run again with a new maximum, but the mark is created only once.
        if (myHightScoreEffect == null || myHightScoreObj != null) return;
        myHightScoreObj = UIUtils.Instantiate(myHightScoreEffect, Obj);
        myHightScoreObj.Active = false;
    }

    public void UpdateScore(int faction, int score)
    {
        if (score == myLastScore) return;
        Show(score);
        if (MeManager.MainGame!.GetPart<FactionScore>()?.Info is { WarningScores: { Length: > 0 } warnings })
        {
            myHightScoreObj?.Active = score >= warnings[^1];
            // With warnings at 40 and 45, going from 38 to 41 announces once, and from 41 to 42
            // not at all. A tied or trailing team announces nothing.
            foreach (var warning in warnings)
                if (myLastScore < warning && warning <= score && score > GetOtherScore(faction)) Announce(faction, score);
        }
        myLastScore = score;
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

    /// <summary>Announces the score in the shared message line.</summary>
    void Announce(int faction, int score)
    {
        var texts = LanguageManager.Instance;
        var side = texts.GetText(faction == MeManager.Faction ? "msg_self" : "msg_enermy");
        var colour = GameUIRoot.Instance!.GetFactionUIColor(faction);
        BattleMsgManager.Instance?.ShowMsg(UIUtils.ColorText(colour, texts.FormatText(myHighScoreContent, side, score)));
    }

    /// <summary>
    /// Takes the first other faction in the list, or returns 0 if there is none.
    /// </summary>
    static int GetOtherScore(int faction)
    {
        var game = MeManager.MainGame!;
        foreach (var other in game.Info.Factions)
            if (other != faction) return game.GetPart<FactionScore>()!.GetFactionScore(other);
        return 0;
    }
}
