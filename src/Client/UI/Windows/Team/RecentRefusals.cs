using Engine;

namespace Client;

/// <summary>Remembers whose requests the local player has declined. Further requests from these players are ignored for a minute.</summary>
public sealed class RecentRefusals
{
    const double IgnoreSeconds = 60;

    readonly Dictionary<int, double> myRefusalTimes = [];

    public void Refuse(int playerId) => myRefusalTimes[playerId] = Time.RealSeconds;

    public bool IsRecentlyRefused(int playerId) =>
        myRefusalTimes.TryGetValue(playerId, out var time) && Time.RealSeconds - time < IgnoreSeconds;
}
