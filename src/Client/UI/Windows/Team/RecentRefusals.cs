using Engine;

namespace Client;

/// <summary>Whom the player has said no to lately. They needn't be answered again for a minute.</summary>
public sealed class RecentRefusals
{
    const double RefusalSeconds = 60;

    readonly Dictionary<int, double> myRefusalTimes = [];

    public void Refuse(int playerId) => myRefusalTimes[playerId] = Time.RealSeconds;

    public bool IsRecentlyRefused(int playerId) => myRefusalTimes.TryGetValue(playerId, out var time) && Time.RealSeconds - time < RefusalSeconds;
}
