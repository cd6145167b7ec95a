using Common;
using Engine;

namespace Client;

/// <summary>The player's knock-outs and assists, and how often the player was knocked out.</summary>
public sealed class MeScorePanel : GameUIBase
{
    public Text myKillText, myHelpText, myDieText;

    public override void Init()
    {
        base.Init();
        var recorder = MeManager.MainGame!.GetPart<PlayerKillRecorder>();
        // Listen to the data of all characters, because the player may have assisted in a knock-out.
        if (recorder != null) this.Listen(recorder, nameof(recorder.OnGameDataUpdated), UpdateContent);
        UpdateContent();
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current) => UpdateContent();

    /// <summary>Shows the current numbers. Does nothing for observers, who have none.</summary>
    void UpdateContent()
    {
        if (MeManager.MainCharacterEntity is not { } me) return;
        if (MeManager.MainGame?.GetPart<PlayerKillRecorder>()?.GetGameData(me) is not { } data) return;
        myKillText.Content = $"{data.KillCount}";
        myHelpText.Content = $"{data.HelpCount}";
        myDieText.Content = $"{data.DieCount}";
    }
}

/// <summary>The scores of both teams, and the goal of the match.</summary>
public sealed class FactionScorePanel : GameUIBase
{
    public ScoreEffectUI mySelfScore, myEnermyScore;
    public MultiLanguageText? myTarget;

    /// <summary>Delays the displayed score of the player's team until the star lands.</summary>
    public ScoreEffectManager myStars;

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
        if (game.GetPart<FactionScore>() is not { } scores) return;
        foreach (var side in game.Info.Factions)
        {
            GetScoreUI(side).Init(scores.Info?.CompleteScore ?? 0);
            GetScoreUI(side).UpdateScore(side, scores.GetFactionScore(side));
        }
    }

    void Game_OnFactionScoreUpdated(int faction, int score) =>
        GetScoreUI(faction).UpdateScore(faction, score, faction == MeManager.Faction ? myStars.TimeToLand : 0);

    /// <summary>All other teams share a display.</summary>
    ScoreEffectUI GetScoreUI(int faction) => faction == MeManager.Faction ? mySelfScore : myEnermyScore;
}

/// <summary>
/// The remaining time of a match, if it has a time limit. If the match continues after that because of a draw, the clock stays at 0 and
/// shows what decides the match. A clock that counts up needs no time limit.
/// </summary>
public sealed class MatchClock : GameUIBase
{
    /// <summary>The server may report the end of the match up to this many seconds after the time limit.</summary>
    const float EndGraceSeconds = 1;

    public CountdownUI myCountdownUI;

    /// <summary>Shows what decides the match.</summary>
    public MultiLanguageText myTarget;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(game.StartTime);
        if (myCountdownUI.myAdd) myCountdownUI.StartCountdown((int)elapsed);
        else if (game.Info.TimeLimit <= 0) Obj.Active = false;
        else
        {
            var left = MathF.Max(0, game.Info.TimeLimit - elapsed);
            myCountdownUI.StartCountdown((int)left);
            this.After(left + EndGraceSeconds, () => { if (!game.End) myTarget.Show("next_wins"); });
        }
        this.Listen(game, nameof(game.OnGameComplete), () => { myCountdownUI.Enabled = false; });
    }
}

/// <summary>Shows one of several objects for a number: the last one for all greater numbers, and none for 0.</summary>
public sealed class ParticleNumberSetter : Component
{
    int myNum;

    /// <summary>Indexed by the number; the first one is never shown.</summary>
    public SceneObject[] myNumParticles = [];

    public void Set(int number)
    {
        if (myNum > 0) myNumParticles[myNum].Active = false;
        myNum = Math.Min(number, myNumParticles.Length - 1);
        if (myNum > 0) myNumParticles[myNum].Active = true;
    }
}
