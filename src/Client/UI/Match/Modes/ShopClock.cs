using Common;
using Engine;

namespace Client;

/// <summary>Shows on the panel between the scores how long the shops stay open. During a fight, another message is shown instead.</summary>
public sealed class ShopClock : GameUIBase
{
    public SceneObject myShops, myFight;
    public Text mySeconds;
    public Shout myShout;

    /// <summary>Played each second during the last <see cref="myTicks"/> seconds.</summary>
    public UISound? myTick;
    public int myTicks = 3;

    int secondsLeft;

    protected override void EachFrame()
    {
        if (MeManager.MainGame is not GameTeamMatch game) return;
        var seconds = game.ShopSecondsLeft;
        if (seconds == secondsLeft) return;
        // At the start of the match, the goal panel already announces the shops.
        var isLater = TimeManager.Instance.CalcTimeElapsed(game.StartTime) > game.InfoTeamMatch.MatchInterval;
        if (secondsLeft == 0 && isLater) myShout.Show(LanguageManager.Instance.GetText("msg_shops"));
        if (seconds > 0 && seconds <= myTicks) myTick?.Play();
        secondsLeft = seconds;
        (myShops.Active, myFight.Active) = (secondsLeft > 0, secondsLeft == 0);
        mySeconds.Content = $"{secondsLeft}";
    }
}
