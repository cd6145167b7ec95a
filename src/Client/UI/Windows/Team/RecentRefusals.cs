using Engine;

namespace Client;

/// <summary>The players whom the local player has recently refused. Their requests are ignored for a minute.</summary>
public sealed class RecentRefusals
{
    const double RefusalSeconds = 60;

    readonly Dictionary<int, double> myRefusalTimes = [];

    public void Refuse(int playerId) => myRefusalTimes[playerId] = Time.RealSeconds;

    public bool IsRecentlyRefused(int playerId) =>
        myRefusalTimes.TryGetValue(playerId, out var time) && Time.RealSeconds - time < RefusalSeconds;
}
