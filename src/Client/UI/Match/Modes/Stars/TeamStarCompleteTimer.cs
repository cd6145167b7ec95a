using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Counts down while a team has enough stars. The countdown restarts when another team gets enough.</summary>
public sealed class TeamStarCompleteTimer : Component
{
    Routine? countdownRoutine;

    public SceneObject myObj;
    public Text myText;
    public UIEffectList? myLastEffect;

    /// <summary>How many of the last seconds are emphasised by an effect.</summary>
    public int myLastEffectTime = 5;

    protected override void WhenStarted()
    {
        if (MeManager.MainGame is not GameTeamStar game) return;
        this.Listen(game, nameof(game.OnStarCompleteUpdate), Game_OnStarCompleteUpdate);
        Game_OnStarCompleteUpdate(game.CompleteCharacterId);
    }

    void Game_OnStarCompleteUpdate(int characterId)
    {
        countdownRoutine?.Stop();
        myObj.Active = characterId != 0;
        if (characterId == 0 || MeManager.MainGame is not { Info: GameInfoTeamStar info } game) return;
        countdownRoutine = Run(ShowTimer(game.GetHoldSecondsLeft(info.CheckCompleteDelay)));
    }

    IEnumerator ShowTimer(int left)
    {
        var seconds = new CountdownTicker();
        for (; left >= 0; left--)
        {
            myText.Content = $"{left}";
            if (left <= myLastEffectTime)
            {
                myLastEffect?.ResetToStart();
                myLastEffect?.PlayForward();
            }
            yield return seconds.Next();
        }
    }
}
