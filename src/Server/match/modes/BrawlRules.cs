using Common;

namespace Server;

/// <summary>Two sides collect stars. Whoever has enough wins, or whoever has more when the time is up.</summary>
sealed class BrawlRules(Match match) : ModeRules(match)
{
    /// <summary>On a tie the next star decides. If nobody gets one in so many seconds, the side with more people has won.</summary>
    const float ExtraTime = 60;

    public override void Step()
    {
        var elapsed = TimeManager.Instance.CalcTimeElapsed(Game.StartTime);
        if (elapsed < Game.Info.TimeLimit) return;
        var sides = Enumerable.Range(0, Game.Info.FactionPlayerCount.Count).OrderByDescending(Game.FactionScoreRecorder.GetFactionScore).ToList();
        var isTie = Game.FactionScoreRecorder.GetFactionScore(sides[0]) == Game.FactionScoreRecorder.GetFactionScore(sides[1]);
        if (!isTie) Match.Complete(sides[0]);
        else if (elapsed > Game.Info.TimeLimit + ExtraTime)
            Match.Complete(sides.MaxBy(side => Match.Seats.People.Count(player => player.Seat.Faction == side)));
    }
}
