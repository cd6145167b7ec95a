using System.Numerics;
using Common;

namespace Client;

/// <summary>A round of sand in the sea with a small story on it. The model's middle lies at the height of the water.</summary>
readonly record struct Sandbank(string Model, Vector3 Place, float Radius);

/// <summary>Lays sandbanks along the shore of a map, so that who stands there has something to see.</summary>
static class Sandbanks
{
    /// <summary>Between the sand of the map and that of a bank, in cells. On the near side the picture ends sooner.</summary>
    const float Strait = 1.7f, NearStrait = 0.9f;

    /// <summary>An edge needs so much room between.</summary>
    const float EdgeWidth = 0.7f;

    /// <summary>
    /// On the near side the higher a bank's things are the farther away it lies, with so much to spare, or they would hide the toys on the
    /// shore.
    /// </summary>
    const float Clear = 1.2f;

    /// <summary>From middle to middle. The stories begin anew farther away than one sees.</summary>
    const float MinSpacing = 5.2f;

    /// <summary>How far from the map a bank may lie.</summary>
    public const int MaxDistance = 6;

    static readonly (string Name, float Radius, float Height)[] stories =
    [
        ("holiday", 1.9f, 2.3f), ("gull", 1.1f, 1.1f), ("campers", 1.55f, 1), ("castle", 1.5f, 1.3f),
        ("snowman", 1.2f, 1.8f), ("surf", 1.6f, 1.7f), ("angler", 1.3f, 1.2f), ("castaway", 1.4f, 2),
        ("party", 1.3f, 0.6f), ("treasure", 1.35f, 0.8f), ("duck_nap", 1.35f, 0.9f), ("mushrooms", 1.2f, 1.1f),
    ];

    /// <param name="isWater">Whether a cell belongs to the sea; asked for cells outside too.</param>
    public static List<Sandbank> PlaceAlongShore(GameMap map, Func<int, int, bool> isWater)
    {
        var edge = map.Surroundings.Edge != "" ? EdgeWidth : 0;
        var places = new List<(float Angle, Vector3 Place, float Shore)>();
        foreach (var (x, z) in map.Cells(beyond: MaxDistance))
        {
            var shore = DistanceToLand(x, z, isWater);
            if (shore <= NearStrait + 1 || shore >= Strait + edge + 2.6f) continue;
            places.Add((MathF.Atan2(z, x), new(x, MapView.WaterHeight, z), shore));
        }

        var banks = new List<Sandbank>();
        // Round the map, so that neighbours tell different stories.
        foreach (var (_, place, shore) in places.OrderBy(place => place.Angle))
        {
            var (name, radius, height) = stories[banks.Count % stories.Length];
            var strait = place.Z < map.MinZ + 3 ? MathF.Max(NearStrait + edge, height + Clear - radius) : Strait + edge;
            if (shore - radius < strait || shore - radius >= strait + 1) continue;
            if (banks.TrueForAll(bank => Vector3.Distance(bank.Place, place) >= MinSpacing)) banks.Add(new("Map/bank_" + name, place, radius));
        }
        return banks;
    }

    /// <summary>The distance from the middle of a cell to the nearest land; large where none is near or it is land itself.</summary>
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
