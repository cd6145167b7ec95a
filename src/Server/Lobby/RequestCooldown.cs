using Common;

namespace Server;

/// <summary>Keeps players from calling the same person again and again: for an invitation, or for a seat.</summary>
sealed class RequestCooldown
{
    /// <summary>As long as the button at the caller's friends counts.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(15);

    readonly Dictionary<(int From, int To), long> last = [];

    /// <returns>Whether he may call; then it counts.</returns>
    public bool Begin(int from, int to)
    {
        if (last.TryGetValue((from, to), out var time) && !IsOver(time)) return false;
        last[(from, to)] = Host.Current.Time.GetTimestamp();
        return true;
    }

    /// <summary>Somebody has come. If he leaves again, he may be called back at once.</summary>
    public void Reset(int by)
    {
        foreach (var pair in last.Keys)
            if (pair.To == by) last.Remove(pair);
    }

    public void Step()
    {
        foreach (var (pair, time) in last)
            if (IsOver(time)) last.Remove(pair);
    }

    static bool IsOver(long time) => Host.Current.Time.GetElapsedTime(time) >= Pause;
}
