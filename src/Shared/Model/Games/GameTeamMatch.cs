namespace Common;

/// <summary>A match that consists of several rounds.</summary>
public abstract class GameTeamMatch : Game
{
    /// <summary>Passes the faction that won.</summary>
    public event Action<int>? MatchEndEvent;
    /// <summary>Passes the start time.</summary>
    public event Action<long>? StartMatchEvent;

    /// <summary>Whether a round is running.</summary>
    public bool IsStarted;

    public GameInfoTeamMatch InfoTeamMatch => (GameInfoTeamMatch)Info;

    /// <summary>Seconds until the shops close and the next round starts, rounded up; 0 while the shops are closed.</summary>
    public int ShopSecondsLeft
    {
        get
        {
            if (IsStarted || PhaseStartTime == 0) return 0;
            var secondsLeft = InfoTeamMatch.MatchInterval - TimeManager.Instance.CalcTimeElapsed(PhaseStartTime);
            return (int)MathF.Ceiling(MathF.Max(0, secondsLeft));
        }
    }

    public virtual void StartMatch(long startTime)
    {
        (IsStarted, PhaseStartTime) = (true, startTime);
        StartMatchEvent?.Invoke(startTime);
    }

    public virtual void EndMatch(int winFaction)
    {
        (IsStarted, PhaseStartTime) = (false, 0);
        MatchEndEvent?.Invoke(winFaction);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref IsStarted);
    }
}

public class GameTeamArena : GameTeamMatch
{
    /// <summary>Seconds after which the faction with more health wins a round.</summary>
    public const float MaxRoundSeconds = 50;

    public GameInfoTeamArena ArenaInfo => (GameInfoTeamArena)Info;
}
