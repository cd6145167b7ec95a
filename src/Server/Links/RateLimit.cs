using Common;

namespace Server;

/// <summary>
/// How often each player may do something within some seconds. Who has done it so often waits as long. A new login changes nothing in it.
/// </summary>
sealed class RateLimit(int most, double seconds)
{
    readonly Dictionary<int, (long Since, int Times)> counts = [];

    public bool IsReached(int playerId) => Count(playerId).Times >= most;

    /// <summary>Counts it once more, if he may.</summary>
    public bool TryAcquire(int playerId)
    {
        if (IsReached(playerId)) return false;
        Add(playerId);
        return true;
    }

    /// <summary>Counts it once more.</summary>
    public void Add(int playerId)
    {
        var (since, times) = Count(playerId);
        times++;
        // The first begins a time, and the last a time of waiting.
        if (times == 1 || times == most) since = Host.Current.Time.GetTimestamp();
        counts[playerId] = (since, times);
    }

    (long Since, int Times) Count(int playerId)
    {
        if (!counts.TryGetValue(playerId, out var count)) return default;
        return Host.Current.Time.GetElapsedTime(count.Since).TotalSeconds < seconds ? count : default;
    }
}
