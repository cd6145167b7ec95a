using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Fog around a safe circle. Toys in the fog have a status that hurts them and ends as soon as they are inside the circle.
/// </summary>
sealed class Fog(Match match, int status)
{
    /// <summary>Robots flee until they are this many cells inside the safe area.</summary>
    const float Room = 2;

    readonly HashSet<CharacterEntity> fleeing = [];

    public void Apply(Vector3 centre, float radius)
    {
        foreach (var toy in match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0).ToList())
            match.Statuses.SetActive(status, toy, !match.Rules.IsAway(toy) && !IsClear(toy.Pos, centre, radius));
    }

    /// <summary>
    /// Whether a robot is on its way from the edge of the circle to a safer place. If it stopped as soon as it was inside, the next step of
    /// the fog would reach it again.
    /// </summary>
    /// <param name="radius">Radius of the circle in which robots feel safe.</param>
    public bool IsFleeing(CharacterEntity toy, Vector3 centre, float radius)
    {
        if (match.Rules.Shuns(toy.Pos)) fleeing.Add(toy);
        else if (IsClear(toy.Pos, centre, MathF.Max(1, radius - Room))) fleeing.Remove(toy);
        return fleeing.Contains(toy);
    }

    public static bool IsClear(Vector3 place, Vector3 centre, float radius) =>
        Vector3.DistanceSquared(place with { Y = centre.Y }, centre) <= radius * radius;
}
