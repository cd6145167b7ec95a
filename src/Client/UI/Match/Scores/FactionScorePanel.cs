/*
 * Init hides the panel if the match defines no player counts per faction. Otherwise it subscribes
 * to FactionScore and fills the displays once through UpdateContent; after that, an event rewrites
 * only the display that GetScoreUI picks for its faction.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The scores of both teams, and the goal of the match.</summary>
public sealed class FactionScorePanel : GameUIBase
{
    public ScoreEffectUI mySelfScore, myEnermyScore;
    public MultiLanguageText? myTarget;

    public override void Init()
    {
        base.Init();
        if (MeManager.MainGame is not { } game) return;
        if (game.Info.FactionPlayerCount.Count == 0)
        {
            Obj.Active = false;
            return;
        }
        var scores = game.GetPart<FactionScore>();
        if (scores != null) this.Listen(scores, nameof(scores.OnFactionScoreUpdated), Game_OnFactionScoreUpdated);
        myTarget?.Show(game.Info.Title);
        UpdateContent();
    }

    void UpdateContent()
    {
        var game = MeManager.MainGame!;
        // A match without a FactionScore part keeps the panel visible with its goal, but the
        // displays stay untouched.
        if (game.GetPart<FactionScore>() is not { } scores) return;
        foreach (var side in game.Info.Factions)
        {
            // Init passes the score needed to complete the match, or 0 without Info, before the
            // current score is shown.
            GetScoreUI(side).Init(scores.Info?.CompleteScore ?? 0);
            GetScoreUI(side).UpdateScore(side, scores.GetFactionScore(side));
        }
    }

    void Game_OnFactionScoreUpdated(int faction, int score) => GetScoreUI(faction).UpdateScore(faction, score);

    /// <summary>All other teams share a display.</summary>
    ScoreEffectUI GetScoreUI(int faction) => faction == MeManager.Faction ? mySelfScore : myEnermyScore;
}
