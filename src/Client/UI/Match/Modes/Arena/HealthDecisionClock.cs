using Common;
using Engine;

namespace Client;

/// <summary>
/// Counts down the last seconds of an undecided round, on the panel between the scores. After that, the team with more health wins.
/// </summary>
public sealed class HealthDecisionClock : GameUIBase
{
    const int CountdownSeconds = 10;

    public SceneObject myDecision, myFight;
    public Text mySeconds;
    public UISound? myTick;

    int secondsLeft;

    protected override void EachFrame()
    {
        var seconds = GetSecondsLeft();
        if (seconds == secondsLeft) return;
        if (secondsLeft == 0) BattleMsgManager.Instance?.ShowMsg(LanguageManager.Instance.GetText("msg_health_decides"));
        if (seconds > 0) myTick?.Play();
        secondsLeft = seconds;
        (myDecision.Active, myFight.Active) = (secondsLeft > 0, secondsLeft == 0);
        mySeconds.Content = $"{secondsLeft}";
    }

    /// <summary>Returns the remaining seconds, or 0 while the countdown isn't shown.</summary>
    static int GetSecondsLeft()
    {
        if (MeManager.MainGame is not GameTeamArena { IsStarted: true, PhaseStartTime: > 0 and var start }) return 0;
        var seconds = (int)MathF.Ceiling(GameTeamArena.MaxRoundSeconds - TimeManager.Instance.CalcTimeElapsed(start));
        return seconds is >= 0 and <= CountdownSeconds ? seconds : 0;
    }
}
