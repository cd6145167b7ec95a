using Common;

namespace Server;

/// <summary>How often each player may do something within some seconds. Who has done it so often waits as long. A new login changes nothing in it.</summary>
sealed class Limit(int most, double seconds)
{
    readonly Dictionary<int, (long Since, int Times)> counts = [];

    public bool IsReached(int playerId) => Count(playerId).Times >= most;

    /// <summary>Counts it once more, if he may.</summary>
    public bool Take(int playerId)
    {
        if (IsReached(playerId)) return false;
        Add(playerId);
        return true;
    }

    /// <summary>Counts it once more.</summary>
    public void Add(int playerId)
    {
        var (since, times) = Count(playerId);
        // The first begins a time, and the last a time of waiting.
        counts[playerId] = (times == 0 || times + 1 == most ? Host.Current.Time.GetTimestamp() : since, times + 1);
    }

    (long Since, int Times) Count(int playerId) =>
        counts.TryGetValue(playerId, out var count) && Host.Current.Time.GetElapsedTime(count.Since).TotalSeconds < seconds ? count : default;
}
