using Common;

namespace Server;

/// <summary>Prevents players from asking the same person again and again, for example to join a team or to swap seats.</summary>
sealed class RequestCooldown
{
    /// <summary>As long as the countdown on the client's invite button.</summary>
    static readonly TimeSpan Duration = TimeSpan.FromSeconds(15);

    readonly Dictionary<(int From, int To), long> startTimes = [];

    /// <returns>Whether the player may ask. If so, the cooldown starts.</returns>
    public bool TryStart(int from, int to)
    {
        if (startTimes.TryGetValue((from, to), out var time) && !HasExpired(time)) return false;
        startTimes[(from, to)] = Host.Current.Time.GetTimestamp();
        return true;
    }

    /// <summary>Ends the cooldown of a request that was accepted.</summary>
    /// <returns>Whether it was still running.</returns>
    public bool End(int from, int to) => startTimes.Remove((from, to), out var time) && !HasExpired(time);

    /// <summary>Ends the cooldowns for a player who has joined, so that they can be invited again immediately if they leave.</summary>
    public void Reset(int playerId)
    {
        foreach (var pair in startTimes.Keys)
            if (pair.To == playerId) startTimes.Remove(pair);
    }

    public void Step()
    {
        foreach (var (pair, time) in startTimes)
            if (HasExpired(time)) startTimes.Remove(pair);
    }

    static bool HasExpired(long time) => Host.Current.Time.GetElapsedTime(time) >= Duration;
}
