using System.Numerics;
using Common;
using Server;

namespace Bench;

/// <summary>Notes where the toys of a match are, and what happens to them there.</summary>
sealed class PlaceWatch
{
    /// <summary>So many times a second it notes where everybody walks.</summary>
    const int Looks = 3;

    readonly Dictionary<CharacterEntity, Seen> seen = [];
    int steps;

    public List<Vector3> Walks { get; } = [];
    public List<Vector3> Falls { get; } = [];
    public List<Vector3> Finds { get; } = [];

    /// <summary>For how many seconds each had nothing in his hand after he had come.</summary>
    public List<float> Waits { get; } = [];

    public void Look(Match match)
    {
        steps++;
        // Whoever shops or flies in hasn't begun.
        if (match.Rules.IsPeace) return;
        foreach (var toy in match.Seats.Players.Select(player => player.Character).OfType<CharacterEntity>())
            if (!match.Rules.IsAway(toy)) Look(toy);
    }

    void Look(CharacterEntity toy)
    {
        var before = seen.GetValueOrDefault(toy);
        var isUp = toy.Health > 0;
        var since = isUp && !before.IsUp ? steps : before.Since;
        if (isUp && steps % (PracticeServer.StepsPerSecond / Looks) == 0) Walks.Add(toy.Pos);
        if (!isUp && before.IsUp) Falls.Add(toy.Pos);
        if (toy.Weapon > 0 && toy.Weapon != before.Weapon)
        {
            Finds.Add(toy.Pos);
            if (since > 0) Waits.Add((steps - since) / (float)PracticeServer.StepsPerSecond);
            since = 0;
        }
        seen[toy] = new(isUp, toy.Weapon, since);
    }

    /// <param name="Since">The step in which he came; 0 once he has had a weapon.</param>
    readonly record struct Seen(bool IsUp, int Weapon, int Since);
}
