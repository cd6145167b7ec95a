using System.Numerics;
using Common;
using Server;

namespace Bench;

/// <summary>Records where the toys of a match are, and what happens to them there.</summary>
sealed class PlaceWatch
{
    const int SamplesPerSecond = 3;

    readonly Dictionary<CharacterEntity, ToyState> toyStates = [];
    int steps;

    public List<Vector3> Walks { get; } = [];
    public List<Vector3> Falls { get; } = [];
    public List<Vector3> Finds { get; } = [];

    /// <summary>How many seconds each toy was without a weapon after it had appeared.</summary>
    public List<float> Waits { get; } = [];

    public void Update(Match match)
    {
        steps++;
        // Ignore the time in which players are still shopping or flying in.
        if (match.Rules.IsPeace) return;
        foreach (var toy in match.Seats.Players.Select(player => player.Character).OfType<CharacterEntity>())
            if (!match.Rules.IsOutOfReach(toy)) Record(toy);
    }

    void Record(CharacterEntity toy)
    {
        var before = toyStates.GetValueOrDefault(toy);
        var isUp = toy.Health > 0;
        var since = isUp && !before.IsUp ? steps : before.Since;
        if (isUp && steps % (PracticeServer.StepsPerSecond / SamplesPerSecond) == 0) Walks.Add(toy.Pos);
        if (!isUp && before.IsUp) Falls.Add(toy.Pos);
        if (toy.Weapon > 0 && toy.Weapon != before.Weapon)
        {
            Finds.Add(toy.Pos);
            if (since > 0) Waits.Add((steps - since) / (float)PracticeServer.StepsPerSecond);
            since = 0;
        }
        toyStates[toy] = new(isUp, toy.Weapon, since);
    }

    /// <param name="Since">The step in which the toy appeared, or 0 once it has had a weapon.</param>
    readonly record struct ToyState(bool IsUp, int Weapon, int Since);
}
