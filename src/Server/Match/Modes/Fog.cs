using System.Numerics;
using Common;

namespace Server;

/// <summary>Fog lies round a circle. Toys in it have a status that hurts them; inside they are well again at once.</summary>
sealed class Fog(Match match, int status)
{
    public void Lie(Vector3 centre, float radius)
    {
        foreach (var toy in match.Game.All<CharacterEntity>().Where(toy => toy.Health > 0).ToList())
            match.Statuses.Keep(status, toy, !match.Rules.IsAway(toy) && !IsClear(toy.Pos, centre, radius));
    }

    public static bool IsClear(Vector3 place, Vector3 centre, float radius) =>
        Vector3.DistanceSquared(place with { Y = centre.Y }, centre) <= radius * radius;
}
