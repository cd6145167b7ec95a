using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The room in which a map stands: its floor, the large things round the map, and small ones strewn between. The larger half of the picture
/// is room where a toy stands in a corner.
/// </summary>
sealed class MapRoom
{
    /// <summary>So low that it hides no toy in the water, and hides the water beyond the edge.</summary>
    const float Height = -0.1f;

    /// <summary>How large a piece of the floor is about, and how many of them one sees beyond the map.</summary>
    const float FloorPieceSize = 4;
    const int FloorMargin = 6;

    /// <summary>How far from the map things lie, and how much room each has round it.</summary>
    const int SceneryMargin = 8;
    const float Gap = 1.2f;

    /// <summary>The same thing doesn't come again so soon.</summary>
    const float MinRepeatDistance = 9;

    /// <summary>What is higher would hide toys if it lay on the near side.</summary>
    const float Low = 0.8f;

    /// <summary>Shadows and puddles aren't as high: they need no room.</summary>
    const float Flat = 0.025f;

    /// <summary>Between small things.</summary>
    const float SmallScenerySpacing = 2.6f;

    /// <summary>A thing with half of its width and depth.</summary>
    readonly record struct SceneryItem(string Model, Vector2 Half, float Height)
    {
        public float Radius => MathF.Max(Half.X, Half.Y);
    }

    readonly MapSurroundings around;
    readonly List<(SceneryItem Thing, Vector3 Place)> placedScenery = [];

    /// <summary>Where the map ends, and how far from there an edge reaches.</summary>
    readonly float left, right, near, far, edge;

    public MapRoom(GameMap map)
    {
        around = map.Surroundings;
        edge = around.Edge != "" ? 1.1f : 0.4f;
        var inside = map.Cells().Where(cell => !map.IsOutside(cell.X, cell.Z)).ToArray();
        left = inside.Min(cell => cell.X) - 0.5f;
        right = inside.Max(cell => cell.X) + 0.5f;
        near = inside.Min(cell => cell.Z) - 0.5f;
        far = inside.Max(cell => cell.Z) + 0.5f;
    }

    public IEnumerable<PlacedModel> Pieces() => [.. Floor(), .. LargeScenery(), .. SmallScenery()];

    /// <summary>As far as one sees. A whole number of its pieces would fit where the map is.</summary>
    IEnumerable<PlacedModel> Floor()
    {
        var (columns, rows) = ((int)((right - left) / FloorPieceSize), (int)((far - near) / FloorPieceSize));
        var size = new Vector3((right - left) / columns, FloorPieceSize, (far - near) / rows);
        for (var i = -FloorMargin; i < columns + FloorMargin; i++)
            for (var j = -FloorMargin; j < rows + FloorMargin; j++)
            {
                var isUnderMap = i >= 0 && i < columns && j >= 0 && j < rows;
                if (isUnderMap) continue;
                var model = around.Room[(i + j + 2 * FloorMargin) % around.Room.Length];
                var place = new Vector3(left + (i + 0.5f) * size.X, Height, near + (j + 0.5f) * size.Z);
                yield return new(model, Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(place), IsSide);
            }

        // Nobody sees the sides.
        static bool IsSide(Vector3 middle) => middle.Y < Height - 0.15f;
    }

    /// <summary>In turns, each as near to the map as there is room for it, so that neighbours differ.</summary>
    IEnumerable<PlacedModel> LargeScenery()
    {
        var things = around.Scenery.Select(Measure).ToArray();
        var places = (from x in Enumerable.Range(0, (int)(right - left) + 2 * SceneryMargin)
                      from z in Enumerable.Range(0, (int)(far - near) + 2 * SceneryMargin)
                      let place = new Vector3(left - SceneryMargin + x, Height, near - SceneryMargin + z)
                      let away = DistanceFromMap(place)
                      where away > 0
                      orderby MathF.Round(away / 2), MathF.Atan2(place.Z, place.X)
                      select place).ToList();
        for (int turn = 0, missed = 0; missed < things.Length; turn++)
        {
            var thing = things[turn % things.Length];
            var found = places.FindIndex(place => Fits(thing, place));
            missed = found < 0 ? missed + 1 : 0;
            if (found < 0) continue;
            var here = places[found];
            placedScenery.Add((thing, here));
            places.RemoveAll(place => Vector3.Distance(place, here) < thing.Radius + Gap);
            yield return new(thing.Model, Matrix4x4.CreateTranslation(here));
        }
    }

    bool Fits(SceneryItem thing, Vector3 place)
    {
        if (DistanceFromMap(place, thing.Half) < edge || !IsFree(place, thing.Radius + Gap)) return false;
        if (placedScenery.Exists(other => other.Thing == thing && Vector3.Distance(other.Place, place) < MinRepeatDistance)) return false;
        // Nothing high stands between the camera and the map.
        var isBeside = place.X + thing.Half.X < left || place.X - thing.Half.X > right;
        return thing.Height <= Low || place.Z > near || isBeside;
    }

    /// <summary>Small things wherever there is room left.</summary>
    IEnumerable<PlacedModel> SmallScenery()
    {
        if (around.Strewn.Length == 0) yield break;
        for (var row = 0; row * SmallScenerySpacing < far - near + 2 * SceneryMargin; row++)
            for (var column = 0; column * SmallScenerySpacing < right - left + 2 * SceneryMargin; column++)
            {
                var lot = MapView.CellHash(column, row);
                var x = left - SceneryMargin + (column + row % 2 * 0.5f) * SmallScenerySpacing + lot % 7 * 0.12f;
                var z = near - SceneryMargin + row * SmallScenerySpacing + lot % 5 * 0.16f;
                var place = new Vector3(x, Height, z);
                if (DistanceFromMap(place) <= edge + 0.5f || !IsFree(place, 0.6f)) continue;
                yield return new(around.Strewn[lot % around.Strewn.Length], Matrix4x4.CreateTranslation(place));
            }
    }

    /// <summary>How far something lies from the map.</summary>
    /// <param name="half">Half of its width and depth.</param>
    float DistanceFromMap(Vector3 place, Vector2 half = default)
    {
        var before = new Vector2(left - place.X, near - place.Z) - half;
        var behind = new Vector2(place.X - right, place.Z - far) - half;
        return Vector2.Max(Vector2.Max(before, behind), Vector2.Zero).Length();
    }

    bool IsFree(Vector3 place, float radius) =>
        placedScenery.TrueForAll(other => Vector3.Distance(other.Place, place) >= other.Thing.Radius + radius);

    static SceneryItem Measure(string name)
    {
        var mesh = Resources.Find<ModelData>("Map/" + name)?.Nodes[0].Mesh;
        var corners = mesh?.Vertices.Select(corner => corner.Position).Where(corner => corner.Y > Flat).ToArray() ?? [];
        if (corners.Length == 0) return new(name, Vector2.One, 0);
        var half = new Vector2(corners.Max(corner => MathF.Abs(corner.X)), corners.Max(corner => MathF.Abs(corner.Z)));
        return new(name, half, corners.Max(corner => corner.Y));
    }
}
