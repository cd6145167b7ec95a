using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Fog around a safe circle. Toys in the fog have a status that hurts them and ends as soon as they are inside the circle.
/// </summary>
sealed class Fog(Match match, int statusId)
{
    /// <summary>Robots flee until they are this many cells inside the safe area.</summary>
    const float FleeMargin = 2;

    readonly HashSet<CharacterEntity> fleeingToys = [];

    public void Apply(Vector3 centre, float radius)
    {
        foreach (var toy in match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0).ToList())
            match.Statuses.SetActive(statusId, toy, !match.Rules.IsOutOfReach(toy) && !Space.IsInCircle(toy.Pos, centre, radius));
    }

    /// <summary>
    /// Whether a robot is on its way from the edge of the circle to a safer place. If it stopped as soon as it was inside, the next step of
    /// the fog would reach it again.
    /// </summary>
    /// <param name="radius">Radius of the circle in which robots feel safe.</param>
    public bool IsFleeing(CharacterEntity toy, Vector3 centre, float radius)
    {
        if (match.Rules.IsAvoided(toy.Pos)) fleeingToys.Add(toy);
        else if (Space.IsInCircle(toy.Pos, centre, MathF.Max(1, radius - FleeMargin))) fleeingToys.Remove(toy);
        return fleeingToys.Contains(toy);
    }
}
