using Common;

namespace Server;

/// <summary>Prevents players from asking the same person again and again, for example to join a team or to swap seats.</summary>
sealed class RequestCooldown
{
    /// <summary>As long as the countdown on the client's invite button.</summary>
    static readonly TimeSpan Duration = TimeSpan.FromSeconds(15);

    readonly Dictionary<(int From, int To), long> last = [];

    /// <returns>Whether the player may ask. If so, the cooldown starts.</returns>
    public bool TryStart(int from, int to)
    {
        if (last.TryGetValue((from, to), out var time) && !IsOver(time)) return false;
        last[(from, to)] = Host.Current.Time.GetTimestamp();
        return true;
    }

    /// <summary>Ends the cooldown of a request that was accepted.</summary>
    /// <returns>Whether it was still running.</returns>
    public bool End(int from, int to) => last.Remove((from, to), out var time) && !IsOver(time);

    /// <summary>Ends the cooldowns for a player who has joined, so that they can be invited again immediately if they leave.</summary>
    public void Reset(int playerId)
    {
        foreach (var pair in last.Keys)
            if (pair.To == playerId) last.Remove(pair);
    }

    public void Step()
    {
        foreach (var (pair, time) in last)
            if (IsOver(time)) last.Remove(pair);
    }

    static bool IsOver(long time) => Host.Current.Time.GetElapsedTime(time) >= Duration;
}
