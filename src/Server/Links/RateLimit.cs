using Common;

namespace Server;

/// <summary>
/// Limits how often each player may do something within a number of seconds. After reaching the limit, players have to wait for as many
/// seconds again. Logging in again doesn't reset the count.
/// </summary>
/// <typeparam name="TKey">The type that identifies players: an id, or an address before the login.</typeparam>
sealed class RateLimit<TKey>(int limit, double seconds) where TKey : notnull
{
    readonly Dictionary<TKey, (long Since, int Times)> counts = [];

    public bool IsReached(TKey player) => GetCount(player).Times >= limit;

    /// <summary>Counts another use, unless the player has reached the limit.</summary>
    public bool TryAcquire(TKey player)
    {
        if (IsReached(player)) return false;
        Add(player);
        return true;
    }

    public void Add(TKey player)
    {
        var (since, times) = GetCount(player);
        times++;
        // The first use starts the period, and the last one starts the waiting time.
        if (times == 1 || times == limit) since = Host.Current.Time.GetTimestamp();
        counts[player] = (since, times);
    }

    (long Since, int Times) GetCount(TKey player)
    {
        if (!counts.TryGetValue(player, out var count)) return default;
        return Host.Current.Time.GetElapsedTime(count.Since).TotalSeconds < seconds ? count : default;
    }
}
