using System.Numerics;
using Common;

namespace Client;

/// <summary>A model that is joined with others of its kind, at its place.</summary>
readonly record struct LaidPiece(string Model, Matrix4x4 Place, Predicate<Vector3>? IsHidden = null);

/// <summary>Lays the edge of a map, and the floor of the room in which it stands.</summary>
static class Surroundings
{
    /// <summary>So low that it hides no toy in the water, and hides the water beyond the edge.</summary>
    const float RoomHeight = -0.1f;

    /// <summary>How large a piece of the room's floor is about, and how many of them one sees beyond the map.</summary>
    const float RoomPiece = 4;
    const int Far = 6;

    static readonly (int X, int Z)[] sides = [(0, 1), (1, 0), (0, -1), (-1, 0)];

    /// <summary>A piece on each cell that ends the water in which one can swim, and one from there to each neighbour.</summary>
    public static IEnumerable<LaidPiece> Edge(GameMap map)
    {
        var model = map.Surroundings.Edge;
        if (model == "") yield break;
        for (var x = map.MinX; x < map.MinX + map.Width; x++)
            for (var z = map.MinZ; z < map.MinZ + map.Depth; z++)
            {
                if (!IsEdge(x, z)) continue;
                var place = Matrix4x4.CreateTranslation(x, 0, z);
                yield return new(model, place);
                foreach (var (i, j) in sides)
                    if (IsEdge(x + i, z + j)) yield return new(model + "_side", Matrix4x4.CreateRotationY(MathF.Atan2(i, j)) * place);
            }

        bool IsEdge(int x, int z)
        {
            if (!map.IsOutside(x, z)) return false;
            for (var i = x - 1; i <= x + 1; i++)
                for (var j = z - 1; j <= z + 1; j++)
                    if (!map.IsOutside(i, j)) return true;
            return false;
        }
    }

    /// <summary>The floor of the room as far as one sees. A whole number of its pieces would fit where the map is.</summary>
    public static IEnumerable<LaidPiece> Room(GameMap map)
    {
        var models = map.Surroundings.Room;
        if (models.Length == 0) yield break;
        var cells = from x in Enumerable.Range(map.MinX, map.Width) from z in Enumerable.Range(map.MinZ, map.Depth) where !map.IsOutside(x, z) select (X: x, Z: z);
        var (left, right, near, far) = (cells.Min(cell => cell.X) - 0.5f, cells.Max(cell => cell.X) + 0.5f, cells.Min(cell => cell.Z) - 0.5f, cells.Max(cell => cell.Z) + 0.5f);
        var (columns, rows) = ((int)((right - left) / RoomPiece), (int)((far - near) / RoomPiece));
        var size = new Vector3((right - left) / columns, RoomPiece, (far - near) / rows);
        for (var i = -Far; i < columns + Far; i++)
            for (var j = -Far; j < rows + Far; j++)
                if (i < 0 || j < 0 || i >= columns || j >= rows)
                    yield return new(models[(i + j + 2 * Far) % models.Length],
                        Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(left + (i + 0.5f) * size.X, RoomHeight, near + (j + 0.5f) * size.Z),
                        // Nobody sees their sides.
                        middle => middle.Y < RoomHeight - 0.15f);
    }
}
