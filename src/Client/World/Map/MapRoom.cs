using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The room around a map: its floor, large scenery, and small objects scattered in between. When a toy stands in a corner of the map, the
/// room fills more than half of the screen.
/// </summary>
sealed class MapRoom
{
    /// <summary>
    /// The height of the floor: low enough not to hide toys in the water, but high enough to hide the water beyond the edge.
    /// </summary>
    const float Height = -0.1f;

    /// <summary>The approximate size of a floor piece.</summary>
    const float FloorPieceSize = 4;

    /// <summary>The number of floor pieces that are visible beyond the map.</summary>
    const int FloorMargin = 6;

    /// <summary>The maximum distance of scenery from the map.</summary>
    const int SceneryMargin = 8;

    /// <summary>The free space around each object.</summary>
    const float Gap = 1.2f;

    /// <summary>The minimum distance between two copies of the same object.</summary>
    const float MinRepeatDistance = 9;

    /// <summary>Higher objects would hide toys if they stood between the camera and the map.</summary>
    const float MaxHeightBeforeMap = 0.8f;

    /// <summary>Parts of a model below this height, such as shadows and puddles, need no free space.</summary>
    const float MinSolidHeight = 0.025f;

    /// <summary>The distance between small objects.</summary>
    const float SmallScenerySpacing = 2.6f;

    /// <summary>A model and its dimensions.</summary>
    readonly record struct SceneryItem(string Model, Vector2 HalfSize, float Height)
    {
        public float Radius => MathF.Max(HalfSize.X, HalfSize.Y);
    }

    readonly MapSurroundings surroundings;
    readonly List<(SceneryItem Item, Vector3 Position)> placedItems = [];

    /// <summary>The borders of the map, without the edge around it.</summary>
    readonly float left, right, near, far, edgeWidth;

    public MapRoom(GameMap map)
    {
        surroundings = map.Surroundings;
        edgeWidth = surroundings.Edge != "" ? 1.1f : 0.4f;
        var inside = map.GetCells().Where(cell => !map.IsOutside(cell.X, cell.Z)).ToArray();
        left = inside.Min(cell => cell.X) - 0.5f;
        right = inside.Max(cell => cell.X) + 0.5f;
        near = inside.Min(cell => cell.Z) - 0.5f;
        far = inside.Max(cell => cell.Z) + 0.5f;
    }

    public IEnumerable<PlacedModel> GetPieces() => [.. CreateFloor(), .. PlaceLargeScenery(), .. PlaceSmallScenery()];

    /// <summary>Covers the visible area outside of the map. The size of the pieces is chosen so that they end exactly at the map.</summary>
    IEnumerable<PlacedModel> CreateFloor()
    {
        var (columns, rows) = ((int)((right - left) / FloorPieceSize), (int)((far - near) / FloorPieceSize));
        var size = new Vector3((right - left) / columns, FloorPieceSize, (far - near) / rows);
        for (var i = -FloorMargin; i < columns + FloorMargin; i++)
            for (var j = -FloorMargin; j < rows + FloorMargin; j++)
            {
                var isUnderMap = i >= 0 && i < columns && j >= 0 && j < rows;
                if (isUnderMap) continue;
                var model = surroundings.Room[(i + j + 2 * FloorMargin) % surroundings.Room.Length];
                var position = new Vector3(left + (i + 0.5f) * size.X, Height, near + (j + 0.5f) * size.Z);
                yield return new(model, Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(position), IsSide);
            }

        // The sides of the pieces are never visible.
        static bool IsSide(Vector3 middle) => middle.Y < Height - 0.15f;
    }

    /// <summary>Places the objects in turn, each as close to the map as possible, so that neighbours differ.</summary>
    IEnumerable<PlacedModel> PlaceLargeScenery()
    {
        var items = surroundings.Scenery.Select(Measure).ToArray();
        var candidates = (from x in Enumerable.Range(0, (int)(right - left) + 2 * SceneryMargin)
                          from z in Enumerable.Range(0, (int)(far - near) + 2 * SceneryMargin)
                          let position = new Vector3(left - SceneryMargin + x, Height, near - SceneryMargin + z)
                          let distance = DistanceFromMap(position)
                          where distance > 0
                          orderby MathF.Round(distance / 2), MathF.Atan2(position.Z, position.X)
                          select position).ToList();
        for (int turn = 0, failures = 0; failures < items.Length; turn++)
        {
            var item = items[turn % items.Length];
            var index = candidates.FindIndex(position => Fits(item, position));
            failures = index < 0 ? failures + 1 : 0;
            if (index < 0) continue;
            var chosen = candidates[index];
            placedItems.Add((item, chosen));
            candidates.RemoveAll(position => Vector3.Distance(position, chosen) < item.Radius + Gap);
            yield return new(item.Model, Matrix4x4.CreateTranslation(chosen));
        }
    }

    bool Fits(SceneryItem item, Vector3 position)
    {
        if (DistanceFromMap(position, item.HalfSize) < edgeWidth || !IsFree(position, item.Radius + Gap)) return false;
        if (placedItems.Exists(other => other.Item == item && Vector3.Distance(other.Position, position) < MinRepeatDistance)) return false;
        // No high object may stand between the camera and the map.
        var isBeside = position.X + item.HalfSize.X < left || position.X - item.HalfSize.X > right;
        return item.Height <= MaxHeightBeforeMap || position.Z > near || isBeside;
    }

    /// <summary>Fills the remaining space with small objects.</summary>
    IEnumerable<PlacedModel> PlaceSmallScenery()
    {
        if (surroundings.StrewnObjects.Length == 0) yield break;
        for (var row = 0; row * SmallScenerySpacing < far - near + 2 * SceneryMargin; row++)
            for (var column = 0; column * SmallScenerySpacing < right - left + 2 * SceneryMargin; column++)
            {
                var hash = MapView.CellHash(column, row);
                var x = left - SceneryMargin + (column + row % 2 * 0.5f) * SmallScenerySpacing + hash % 7 * 0.12f;
                var z = near - SceneryMargin + row * SmallScenerySpacing + hash % 5 * 0.16f;
                var position = new Vector3(x, Height, z);
                if (DistanceFromMap(position) <= edgeWidth + 0.5f || !IsFree(position, 0.6f)) continue;
                var model = surroundings.StrewnObjects[hash % surroundings.StrewnObjects.Length];
                yield return new(model, Matrix4x4.CreateTranslation(position));
            }
    }

    /// <summary>Returns the distance of an object from the map.</summary>
    /// <param name="halfSize">Half of the object's width and depth.</param>
    float DistanceFromMap(Vector3 position, Vector2 halfSize = default)
    {
        var beyondMin = new Vector2(left - position.X, near - position.Z) - halfSize;
        var beyondMax = new Vector2(position.X - right, position.Z - far) - halfSize;
        return Vector2.Max(Vector2.Max(beyondMin, beyondMax), Vector2.Zero).Length();
    }

    bool IsFree(Vector3 position, float radius) =>
        placedItems.TrueForAll(other => Vector3.Distance(other.Position, position) >= other.Item.Radius + radius);

    static SceneryItem Measure(string name)
    {
        var mesh = Resources.Find<ModelData>("Map/" + name)?.Nodes[0].Mesh;
        var corners = mesh?.Vertices.Select(corner => corner.Position).Where(corner => corner.Y > MinSolidHeight).ToArray() ?? [];
        if (corners.Length == 0) return new(name, Vector2.One, 0);
        var half = new Vector2(corners.Max(corner => MathF.Abs(corner.X)), corners.Max(corner => MathF.Abs(corner.Z)));
        return new(name, half, corners.Max(corner => corner.Y));
    }
}
