namespace Common;

/// <summary>Several short matches in a row.</summary>
public abstract class GameTeamMatch : Game
{
    /// <summary>Gets the faction that won.</summary>
    public event Action<int>? MatchEndEvent;
    /// <summary>Gets the time of the start.</summary>
    public event Action<long>? StartMatchEvent;

    /// <summary>Whether one of the short matches runs.</summary>
    public bool IsStarted;

    public GameInfoTeamMatch InfoTeamMatch => (GameInfoTeamMatch)Info;

    /// <summary>Full seconds until the shops close and the next of the short matches starts; 0 when they are closed.</summary>
    public int ShopSecondsLeft
    {
        get
        {
            if (IsStarted || PhaseStartTime == 0) return 0;
            var left = InfoTeamMatch.MatchInterval - TimeManager.Instance.CalcTimeElapsed(PhaseStartTime);
            return (int)MathF.Ceiling(MathF.Max(0, left));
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
    /// <summary>After so many seconds the side with more health has won a bout.</summary>
    public const float MaxBoutSeconds = 50;

    public GameInfoTeamArena ArenaInfo => (GameInfoTeamArena)Info;
}
