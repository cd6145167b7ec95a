using System.Numerics;

namespace Engine;

/// <summary>What a cell of the map is, as far as water and holes are concerned.</summary>
public enum LiquidCell { Land, Water, Hole }

/// <summary>
/// Makes the picture by which the shaders "Game/Sea" and "Game/Rims" draw round shores and holes from square cells: in red the distance to
/// the shore, in green the blurred cells of holes.
/// </summary>
public static class LiquidMap
{
    /// <summary>How many cells of water the picture shows round the given ones.</summary>
    public const int Margin = 9;

    const int DotsPerCell = 6;

    public const float PitDepth = 1.7f;

    /// <param name="width">Cells along x.</param>
    /// <param name="depth">Cells along z.</param>
    /// <param name="cellAt">Asked for cells outside too, but not farther away than <see cref="Margin"/>.</param>
    /// <param name="islands">Round land in the water: x and z of the middle, and the radius.</param>
    public static Texture Make(int width, int depth, Func<int, int, LiquidCell> cellAt, params Vector3[] islands)
    {
        int columns = width + 2 * Margin + 6, rows = depth + 2 * Margin + 6;
        var cells = new LiquidCell[columns * rows];
        for (var z = 0; z < rows; z++)
            for (var x = 0; x < columns; x++)
                cells[z * columns + x] = cellAt(x - Margin - 3, z - Margin - 3);
        LiquidCell At(int x, int z) => cells[(z + Margin + 3) * columns + x + Margin + 3];

        var map = new Texture((width + 2 * Margin) * DotsPerCell, (depth + 2 * Margin) * DotsPerCell, "liquid map") { HoldsNumbers = true };
        for (var row = 0; row < map.Height; row++)
            for (var column = 0; column < map.Width; column++)
            {
                float x = (column + .5f) / DotsPerCell - Margin, z = (row + .5f) / DotsPerCell - Margin;
                int cellX = (int)MathF.Floor(x), cellZ = (int)MathF.Floor(z);
                var isWater = At(cellX, cellZ) == LiquidCell.Water;
                var shore = 2.2f;
                float all = 0, hole = 0;
                for (var j = cellZ - 2; j <= cellZ + 2; j++)
                    for (var i = cellX - 2; i <= cellX + 2; i++)
                    {
                        var cell = At(i, j);
                        if (cell == LiquidCell.Water != isWater)
                        {
                            float dx = MathF.Max(MathF.Max(i - x, x - i - 1), 0), dz = MathF.Max(MathF.Max(j - z, z - j - 1), 0);
                            shore = MathF.Min(shore, MathF.Sqrt(dx * dx + dz * dz));
                        }
                        if (Math.Abs(i - cellX) > 1 || Math.Abs(j - cellZ) > 1) continue;
                        var weight = MathF.Exp(-((i + .5f - x) * (i + .5f - x) + (j + .5f - z) * (j + .5f - z)) * 2.6f);
                        all += weight;
                        if (cell == LiquidCell.Hole) hole += weight;
                    }
                if (isWater)
                    foreach (var island in islands)
                        shore = MathF.Min(shore, MathF.Max(Vector2.Distance(new(x, z), new(island.X, island.Y)) - island.Z, 0));
                map[column, row] = new(Byte(.5f + (isWater ? -shore : shore) * .25f), Byte(hole / all), 0);
            }
        return map;

        static byte Byte(float value) => (byte)Math.Clamp(255 * value, 0, 255);
    }

    /// <summary>The squares round holes, to draw their rims on; nothing else pays for them.</summary>
    /// <param name="x">Where the first cell's corner lies.</param>
    /// <param name="topAt">How high the ground is round the hole of a cell.</param>
    public static Mesh Rims(int width, int depth, float x, float z, Func<int, int, LiquidCell> cellAt, Func<int, int, float> topAt)
    {
        var corners = new List<MeshVertex>();
        var indices = new List<int>();
        for (var row = 0; row < depth; row++)
            for (var column = 0; column < width; column++)
            {
                if (FindHole(column, row) is not { } hole) continue;
                var (first, y) = (corners.Count, topAt(hole.Column, hole.Row) + .01f);
                foreach (var (dx, dz) in ((int, int)[])[(0, 0), (0, 1), (1, 1), (1, 0)])
                    corners.Add(new(new(x + column + dx, y, z + row + dz), Vector3.UnitY, Vector4.One, default));
                indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        return new([.. corners], [.. indices], "rims");

        (int Column, int Row)? FindHole(int column, int row)
        {
            for (var j = row - 1; j <= row + 1; j++)
                for (var i = column - 1; i <= column + 1; i++)
                    if (cellAt(i, j) == LiquidCell.Hole) return (i, j);
            return null;
        }
    }

    /// <summary>The surface of the sea, up to <paramref name="far"/> from the cells. Holes go deeper, and land hides it.</summary>
    public static Mesh Sea(int width, int depth, float x, float z, float height, float far, Func<int, int, LiquidCell> cellAt)
    {
        var corners = new List<MeshVertex>();
        var indices = new List<int>();
        void Add(float cornerX, float cornerZ) => corners.Add(new(new(cornerX, height, cornerZ), Vector3.UnitY, Vector4.One, default));
        for (var row = 0; row <= depth; row++)
            for (var column = 0; column <= width; column++) Add(x + column, z + row);
        int At(int column, int row) => row * (width + 1) + column;
        for (var row = 0; row < depth; row++)
            for (var column = 0; column < width; column++)
                if (cellAt(column, row) == LiquidCell.Water)
                    indices.AddRange([At(column, row), At(column, row + 1), At(column + 1, row + 1), At(column, row), At(column + 1, row + 1), At(column + 1, row)]);

        // Beyond the cells a fan from each far corner, so that there is no gap between large and small triangles.
        var first = corners.Count;
        foreach (var (cornerX, cornerZ) in ((float, float)[])[(x - far, z - far), (x - far, z + depth + far), (x + width + far, z + depth + far), (x + width + far, z - far)]) Add(cornerX, cornerZ);
        for (var row = 0; row < depth; row++) indices.AddRange([first, At(0, row + 1), At(0, row), first + 2, At(width, row), At(width, row + 1)]);
        for (var column = 0; column < width; column++) indices.AddRange([first + 1, At(column + 1, depth), At(column, depth), first + 3, At(column, 0), At(column + 1, 0)]);
        indices.AddRange([first, first + 1, At(0, depth), first + 1, first + 2, At(width, depth), first + 2, first + 3, At(width, 0), first + 3, first, At(0, 0)]);
        return new([.. corners], [.. indices], "sea");
    }

    /// <summary>The walls and the ground of the holes. Light from above soon ends.</summary>
    public static Mesh Pits(int width, int depth, float x, float z, Func<int, int, LiquidCell> cellAt, Func<int, int, float> topAt)
    {
        (float Y, Vector4 Colour)[] levels = [(0, new(.36f, .20f, .62f, .5f)), (-.35f, new(.13f, .06f, .28f, .5f)), (-1, new(.03f, .012f, .08f, .5f)), (-PitDepth, new(.012f, .004f, .035f, .5f))];
        var corners = new List<MeshVertex>();
        var indices = new List<int>();
        for (var row = 0; row < depth; row++)
            for (var column = 0; column < width; column++)
            {
                if (cellAt(column, row) != LiquidCell.Hole) continue;
                var middle = new Vector3(x + column + .5f, 0, z + row + .5f);
                levels[0].Y = topAt(column, row);
                foreach (var (i, j) in ((int, int)[])[(0, 1), (1, 0), (0, -1), (-1, 0)])
                {
                    if (cellAt(column + i, row + j) == LiquidCell.Hole) continue;
                    Vector3 side = new(i, 0, j), along = new Vector3(j, 0, -i) / 2;
                    for (var level = 1; level < levels.Length; level++)
                        Quad(middle + side * .485f, -along, along, levels[level], levels[level - 1], -side);
                }
                Quad(middle, new(-.5f, 0, 0), new(.5f, 0, 0), levels[^1], levels[^1], Vector3.UnitY);
            }
        return new([.. corners], [.. indices], "pits");

        void Quad(Vector3 middle, Vector3 left, Vector3 right, (float Y, Vector4 Colour) low, (float Y, Vector4 Colour) high, Vector3 normal)
        {
            var first = corners.Count;
            var deep = normal.Y > 0 ? new Vector3(0, 0, .5f) : default;
            foreach (var (side, level, away) in ((Vector3, (float Y, Vector4 Colour), Vector3)[])[(left, low, -deep), (left, high, deep), (right, high, deep), (right, low, -deep)])
                corners.Add(new(middle + side + away + new Vector3(0, level.Y, 0), normal, level.Colour, default));
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
    }

    /// <summary>What the shaders need to know as "_MapRect", for cells of size 1 whose first corner lies at a place.</summary>
    public static Vector4 RectOf(Texture map, float x, float z) =>
        new(x - Margin, z - Margin, (float)map.Width / DotsPerCell, (float)map.Height / DotsPerCell);
}
