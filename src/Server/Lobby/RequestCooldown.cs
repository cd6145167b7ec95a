using Common;

namespace Server;

/// <summary>Prevents players from asking the same person again and again, for example to join a team or to swap seats.</summary>
/// <param name="seconds">How long players have to wait before they can ask the same person again. Clients wait at least as long.</param>
sealed class RequestCooldown(double seconds)
{
    /// <summary>How long a request can be accepted. The answer may be late, because the question is sent again after a reconnect.</summary>
    static readonly TimeSpan AcceptTime = TimeSpan.FromSeconds(15);

    readonly Dictionary<(int From, int To), long> startTimes = [];

    /// <returns>Whether the player may ask. If so, the cooldown starts.</returns>
    public bool TryStart(int from, int to)
    {
        if (startTimes.TryGetValue((from, to), out var time) && Host.Current.Time.GetElapsedTime(time).TotalSeconds < seconds) return false;
        startTimes[(from, to)] = Host.Current.Time.GetTimestamp();
        return true;
    }

    /// <summary>Ends the cooldown of a request that was accepted.</summary>
    /// <returns>Whether the request could still be accepted.</returns>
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

    static bool HasExpired(long time) => Host.Current.Time.GetElapsedTime(time) >= AcceptTime;
}
