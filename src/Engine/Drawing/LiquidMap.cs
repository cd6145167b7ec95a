using System.Numerics;

namespace Engine;

/// <summary>What a cell of the ground is, as far as water and puddles are concerned.</summary>
public enum LiquidCell { Land, Water, Oil, Ice }

/// <summary>
/// Makes the picture by which the shaders "Game/Sea" and "Game/Puddles" draw round shores and puddles from square cells:
/// in red the distance to the shore, in green and blue the blurred cells of oil and ice.
/// </summary>
public static class LiquidMap
{
    /// <summary>How many cells of water the picture shows round the given ones.</summary>
    public const int Margin = 9;

    const int DotsPerCell = 6;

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

        var map = new Texture((width + 2 * Margin) * DotsPerCell, (depth + 2 * Margin) * DotsPerCell, "liquid map");
        for (var row = 0; row < map.Height; row++)
            for (var column = 0; column < map.Width; column++)
            {
                float x = (column + .5f) / DotsPerCell - Margin, z = (row + .5f) / DotsPerCell - Margin;
                int cellX = (int)MathF.Floor(x), cellZ = (int)MathF.Floor(z);
                var isWater = At(cellX, cellZ) == LiquidCell.Water;
                var shore = 2.2f;
                float all = 0, oil = 0, ice = 0;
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
                        if (cell == LiquidCell.Oil) oil += weight;
                        if (cell == LiquidCell.Ice) ice += weight;
                    }
                if (isWater)
                    foreach (var island in islands)
                        shore = MathF.Min(shore, MathF.Max(Vector2.Distance(new(x, z), new(island.X, island.Y)) - island.Z, 0));
                map[column, row] = new(Byte(.5f + (isWater ? -shore : shore) * .25f), Byte(oil / all * 1.15f), Byte(ice / all * 1.15f));
            }
        return map;

        static byte Byte(float value) => (byte)Math.Clamp(255 * value, 0, 255);
    }

    /// <summary>The squares round oil and ice, to draw puddles on; nothing else pays for them.</summary>
    /// <param name="x">Where the first cell's corner lies.</param>
    public static Mesh Puddles(int width, int depth, float x, float z, Func<int, int, LiquidCell> cellAt)
    {
        var corners = new List<MeshVertex>();
        var indices = new List<int>();
        for (var row = 0; row < depth; row++)
            for (var column = 0; column < width; column++)
            {
                if (!IsNearPuddle(column, row)) continue;
                var first = corners.Count;
                foreach (var (dx, dz) in ((int, int)[])[(0, 0), (0, 1), (1, 1), (1, 0)])
                    corners.Add(new(new(x + column + dx, .005f, z + row + dz), Vector3.UnitY, Vector4.One, default));
                indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        return new([.. corners], [.. indices], "puddles");

        bool IsNearPuddle(int column, int row)
        {
            for (var j = row - 1; j <= row + 1; j++)
                for (var i = column - 1; i <= column + 1; i++)
                    if (cellAt(i, j) is LiquidCell.Oil or LiquidCell.Ice) return true;
            return false;
        }
    }

    /// <summary>What the shaders need to know as "_MapRect", for cells of size 1 whose first corner lies at a place.</summary>
    public static Vector4 RectOf(Texture map, float x, float z) =>
        new(x - Margin, z - Margin, (float)map.Width / DotsPerCell, (float)map.Height / DotsPerCell);
}
