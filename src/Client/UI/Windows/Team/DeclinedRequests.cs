using Engine;

namespace Client;

/// <summary>
/// Remembers whose requests the local player has declined. Further requests from these players are ignored for a minute, unless the local
/// player follows them: a friend may ask again.
/// </summary>
public sealed class DeclinedRequests
{
    const double IgnoreSeconds = 60;

    readonly Dictionary<int, double> declineTimes = [];

    public void Add(int playerId)
    {
        declineTimes[playerId] = Time.RealSeconds;
        FollowedPlayers.EnsureLoaded();
    }

    public void Clear() => declineTimes.Clear();

    public bool Contains(int playerId) => FollowedPlayers.Includes(playerId) != true
        && declineTimes.TryGetValue(playerId, out var time) && Time.RealSeconds - time < IgnoreSeconds;
}
