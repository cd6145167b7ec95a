using System.Numerics;
using Common;

namespace Server;

/// <summary>Fog lies round a circle. Toys in it have a status that hurts them; inside they are well again at once.</summary>
sealed class Fog(Match match, int status)
{
    /// <summary>So many cells from the edge of what is safe a robot turns round again.</summary>
    const float Room = 2;

    readonly HashSet<CharacterEntity> fleeing = [];

    public void Apply(Vector3 centre, float radius)
    {
        foreach (var toy in match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0).ToList())
            match.Statuses.SetActive(status, toy, !match.Rules.IsAway(toy) && !IsClear(toy.Pos, centre, radius));
    }

    /// <summary>
    /// Whether a robot is on its way from the edge to where there is room. If it turned round at once, it would be there again with the
    /// next step of the fog.
    /// </summary>
    /// <param name="radius">Of the circle in which robots feel safe.</param>
    public bool IsFleeing(CharacterEntity toy, Vector3 centre, float radius)
    {
        if (match.Rules.Shuns(toy.Pos)) fleeing.Add(toy);
        else if (IsClear(toy.Pos, centre, MathF.Max(1, radius - Room))) fleeing.Remove(toy);
        return fleeing.Contains(toy);
    }

    public static bool IsClear(Vector3 place, Vector3 centre, float radius) =>
        Vector3.DistanceSquared(place with { Y = centre.Y }, centre) <= radius * radius;
}
