using System.Numerics;
using Common;

namespace Client;

/// <summary>A round sandbank in the sea with a small scene on it. The origin of the model is at the height of the water.</summary>
readonly record struct Sandbank(string Model, Vector3 Position, float Radius);

/// <summary>Places sandbanks along the shore of a map, so that players there have something to look at.</summary>
static class Sandbanks
{
    /// <summary>
    /// Width of the water between the map and a bank, in cells. The near side has less room, because the screen ends sooner.
    /// </summary>
    const float Strait = 1.7f, NearStrait = 0.9f;

    /// <summary>Additional distance for the edge of a map, if it has one.</summary>
    const float EdgeWidth = 0.7f;

    /// <summary>
    /// On the near side, a high scene would hide the toys on the shore. The distance of its centre from the shore is therefore at least its
    /// height plus this margin.
    /// </summary>
    const float NearSideMargin = 1.2f;

    /// <summary>The minimum distance between the centres of two banks, so that players never see two copies of a scene together.</summary>
    const float MinSpacing = 5.2f;

    /// <summary>The greatest distance of a bank from the map.</summary>
    public const int MaxDistance = 6;

    static readonly (string Name, float Radius, float Height)[] scenes =
    [
        ("holiday", 1.9f, 2.3f), ("gull", 1.1f, 1.1f), ("campers", 1.55f, 1), ("castle", 1.5f, 1.3f),
        ("snowman", 1.2f, 1.8f), ("surf", 1.6f, 1.7f), ("angler", 1.3f, 1.2f), ("castaway", 1.4f, 2),
        ("party", 1.3f, 0.6f), ("treasure", 1.35f, 0.8f), ("duck_nap", 1.35f, 0.9f), ("mushrooms", 1.2f, 1.1f),
    ];

    /// <param name="isWater">Returns whether a cell belongs to the sea. It is also called for cells outside of the map.</param>
    public static List<Sandbank> PlaceAlongShore(GameMap map, Func<int, int, bool> isWater)
    {
        var edge = map.Surroundings.Edge != "" ? EdgeWidth : 0;
        var candidates = new List<(float Angle, Vector3 Place, float Shore)>();
        foreach (var (x, z) in map.GetCells(margin: MaxDistance))
        {
            var shore = DistanceToLand(x, z, isWater);
            if (shore <= NearStrait + 1 || shore >= Strait + edge + 2.6f) continue;
            candidates.Add((MathF.Atan2(z, x), new(x, MapView.WaterHeight, z), shore));
        }

        var banks = new List<Sandbank>();
        // The order round the map ensures that neighbours have different scenes.
        foreach (var (_, position, shore) in candidates.OrderBy(candidate => candidate.Angle))
        {
            var (name, radius, height) = scenes[banks.Count % scenes.Length];
            var strait = position.Z < map.MinZ + 3 ? MathF.Max(NearStrait + edge, height + NearSideMargin - radius) : Strait + edge;
            if (shore - radius < strait || shore - radius >= strait + 1) continue;
            if (banks.TrueForAll(bank => Vector3.Distance(bank.Position, position) >= MinSpacing))
                banks.Add(new("Map/bank_" + name, position, radius));
        }
        return banks;
    }

    /// <summary>
    /// Returns the distance from the centre of a cell to the nearest land. It is very large if the cell is land or none is near.
    /// </summary>
    static float DistanceToLand(int x, int z, Func<int, int, bool> isWater)
    {
        if (!isWater(x, z)) return float.MaxValue;
        var nearest = float.MaxValue;
        for (var i = -5; i <= 5; i++)
            for (var j = -5; j <= 5; j++)
                if (!isWater(x + i, z + j))
                    nearest = MathF.Min(nearest, new Vector2(MathF.Max(Math.Abs(i) - .5f, 0), MathF.Max(Math.Abs(j) - .5f, 0)).Length());
        return nearest;
    }
}
