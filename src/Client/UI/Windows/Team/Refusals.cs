using Engine;

namespace Client;

/// <summary>Whom the player has said no to lately. They needn't be answered again for a minute.</summary>
public sealed class Refusals
{
    const double Peace = 60;

    readonly Dictionary<int, double> myLastNo = [];

    public void Note(int playerId) => myLastNo[playerId] = Time.RealSeconds;

    public bool IsFresh(int playerId) => myLastNo.TryGetValue(playerId, out var time) && Time.RealSeconds - time < Peace;
}
