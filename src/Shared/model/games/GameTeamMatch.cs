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

    public virtual void StartMatch(long startTime)
    {
        IsStarted = true;
        StartMatchEvent?.Invoke(startTime);
    }

    public virtual void EndMatch(int winFaction)
    {
        IsStarted = false;
        MatchEndEvent?.Invoke(winFaction);
    }

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Bool(ref IsStarted);
    }
}

public class GameTeamArena : GameTeamMatch
{
    public GameInfoTeamArena ArenaInfo => (GameInfoTeamArena)Info;
}
