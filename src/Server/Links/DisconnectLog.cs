using Common;

namespace Server;

/// <summary>
/// Logs disconnected clients, but only one per second. Otherwise a client that keeps coming back could fill the disk. Thread-safe.
/// </summary>
sealed class DisconnectLog
{
    readonly Lock logLock = new();
    long? lastLogTime;
    int suppressedCount;

    public void Write(Link link, string reason)
    {
        lock (logLock)
        {
            if (lastLogTime is { } previous && Host.Current.Time.GetElapsedTime(previous).TotalSeconds < 1)
            {
                suppressedCount++;
                return;
            }
            var others = suppressedCount > 0 ? $"; and {suppressedCount} others since the last report" : "";
            var owner = link.Owner is { } player ? $" of {player.Name} ({player.Id})" : "";
            Host.Current.Log.Warning($"Connection{owner} from {link.From} closed: {reason}{others}");
            (lastLogTime, suppressedCount) = (Host.Current.Time.GetTimestamp(), 0);
        }
    }
}
