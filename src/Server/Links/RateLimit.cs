using Common;

namespace Server;

/// <summary>
/// Limits how often each player may do something within a number of seconds. After reaching the limit, players have to wait for as many
/// seconds again. Logging in again doesn't reset the count.
/// </summary>
sealed class RateLimit(int limit, double seconds)
{
    readonly Dictionary<int, (long Since, int Times)> counts = [];

    public bool IsReached(int playerId) => GetCount(playerId).Times >= limit;

    /// <summary>Counts another use, unless the player has reached the limit.</summary>
    public bool TryAcquire(int playerId)
    {
        if (IsReached(playerId)) return false;
        Add(playerId);
        return true;
    }

    public void Add(int playerId)
    {
        var (since, times) = GetCount(playerId);
        times++;
        // The first use starts the period, and the last one starts the waiting time.
        if (times == 1 || times == limit) since = Host.Current.Time.GetTimestamp();
        counts[playerId] = (since, times);
    }

    (long Since, int Times) GetCount(int playerId)
    {
        if (!counts.TryGetValue(playerId, out var count)) return default;
        return Host.Current.Time.GetElapsedTime(count.Since).TotalSeconds < seconds ? count : default;
    }
}
