using System.Numerics;
using Engine;

namespace Client;

/// <summary>Whether a cell of the map is land, water or a hole.</summary>
public enum LiquidCell { Land, Water, Hole }

/// <summary>
/// Textures and meshes for the sea and for holes. The shaders "Game/Sea" and "Game/Rims" use the texture to draw
/// square cells with rounded shores and holes. Red holds the distance to the shore, green the blurred cells of
/// holes. Blue holds the distance again, more precisely, but only in the water close to the shore.
/// </summary>
public static class LiquidMap
{
    /// <summary>How many cells the texture adds on each side of the map.</summary>
    public const int Margin = 9;

    const int PixelsPerCell = 6;

    public const float PitDepth = 1.7f;

    /// <param name="width">Cells along x.</param>
    /// <param name="depth">Cells along z.</param>
    /// <param name="cellAt">
    /// Returns the kind of a cell. Also called for cells outside the map, up to <see cref="Margin"/> + 3 cells away.
    /// </param>
    /// <param name="islands">Round islands in the water: x and z of the centre, and the radius.</param>
    public static Texture CreateTexture(int width, int depth, Func<int, int, LiquidCell> cellAt, params Vector3[] islands)
    {
        // Include the cells around the texture, because the pixels at its edge depend on them.
        const int outerMargin = Margin + 3;
        int columns = width + 2 * outerMargin, rows = depth + 2 * outerMargin;
        var cells = new LiquidCell[columns * rows];
        for (var z = 0; z < rows; z++)
            for (var x = 0; x < columns; x++)
                cells[z * columns + x] = cellAt(x - outerMargin, z - outerMargin);
        LiquidCell At(int x, int z) => cells[(z + outerMargin) * columns + x + outerMargin];

        var map = new Texture((width + 2 * Margin) * PixelsPerCell, (depth + 2 * Margin) * PixelsPerCell, "liquid map")
            { HoldsShaderData = true };
        for (var row = 0; row < map.Height; row++)
            for (var column = 0; column < map.Width; column++)
            {
                float x = (column + .5f) / PixelsPerCell - Margin, z = (row + .5f) / PixelsPerCell - Margin;
                var shore = ShoreDistance(x, z);
                map[column, row] = new(Byte(.5f + shore * .25f), Byte(HoleFraction(x, z)), Byte(1 + shore * 1.6f));
            }
        return map;

        static byte Byte(float value) => (byte)Math.Clamp(255 * value, 0, 255);

        // Returns the distance to the shore in cells, at most 2.2. It is negative in the water.
        float ShoreDistance(float x, float z)
        {
            int cellX = (int)MathF.Floor(x), cellZ = (int)MathF.Floor(z);
            var isWater = At(cellX, cellZ) == LiquidCell.Water;
            var distance = 2.2f;
            for (var j = cellZ - 2; j <= cellZ + 2; j++)
                for (var i = cellX - 2; i <= cellX + 2; i++)
                {
                    if (At(i, j) == LiquidCell.Water == isWater) continue;
                    float dx = MathF.Max(MathF.Max(i - x, x - i - 1), 0), dz = MathF.Max(MathF.Max(j - z, z - j - 1), 0);
                    distance = MathF.Min(distance, MathF.Sqrt(dx * dx + dz * dz));
                }
            if (!isWater) return distance;
            foreach (var island in islands)
                distance = MathF.Min(distance, MathF.Max(Vector2.Distance(new(x, z), new(island.X, island.Y)) - island.Z, 0));
            return -distance;
        }

        // Returns the fraction of holes among the cells around a point. Nearer cells count more.
        float HoleFraction(float x, float z)
        {
            int cellX = (int)MathF.Floor(x), cellZ = (int)MathF.Floor(z);
            float total = 0, holes = 0;
            for (var j = cellZ - 1; j <= cellZ + 1; j++)
                for (var i = cellX - 1; i <= cellX + 1; i++)
                {
                    float dx = i + .5f - x, dz = j + .5f - z;
                    var weight = MathF.Exp(-(dx * dx + dz * dz) * 2.6f);
                    total += weight;
                    if (At(i, j) == LiquidCell.Hole) holes += weight;
                }
            return holes / total;
        }
    }

    /// <summary>
    /// Creates the mesh on which the rims of holes are drawn. It covers only the
    /// cells around holes, so that the rest of the ground costs nothing.
    /// </summary>
    /// <param name="x">The position of the first cell's corner.</param>
    /// <param name="topAt">Returns the height of the ground around the hole in a cell.</param>
    public static Mesh CreateRims(int width, int depth, float x, float z, Func<int, int, LiquidCell> cellAt, Func<int, int, float> topAt)
    {
        var rims = new MeshBuilder();
        for (var row = 0; row < depth; row++)
            for (var column = 0; column < width; column++)
                if (FindHole(column, row) is { } hole)
                    rims.AddGroundQuad(x + column, z + row, x + column + 1, z + row + 1, topAt(hole.Column, hole.Row) + .01f);
        return rims.Build("rims");

        (int Column, int Row)? FindHole(int column, int row)
        {
            for (var j = row - 1; j <= row + 1; j++)
                for (var i = column - 1; i <= column + 1; i++)
                    if (cellAt(i, j) == LiquidCell.Hole) return (i, j);
            return null;
        }
    }

    /// <summary>
    /// Creates the surface of the sea, which extends <paramref name="far"/> units beyond the cells. It is left out at holes, which are
    /// deeper, and below land, which would hide it.
    /// </summary>
    public static Mesh CreateSea(int width, int depth, float x, float z, float height, float far, Func<int, int, LiquidCell> cellAt)
    {
        var sea = new MeshBuilder();
        for (var row = 0; row <= depth; row++)
            for (var column = 0; column <= width; column++) Add(x + column, z + row);
        for (var row = 0; row < depth; row++)
            for (var column = 0; column < width; column++)
                if (cellAt(column, row) == LiquidCell.Water)
                    sea.AddQuad(At(column, row), At(column, row + 1), At(column + 1, row + 1), At(column + 1, row));

        // Outside the cells, connect each far corner to the edge with a fan of triangles,
        // so that there are no gaps between large and small triangles.
        var nearLeft = Add(x - far, z - far);
        var farLeft = Add(x - far, z + depth + far);
        var farRight = Add(x + width + far, z + depth + far);
        var nearRight = Add(x + width + far, z - far);
        for (var row = 0; row < depth; row++)
        {
            sea.AddTriangle(nearLeft, At(0, row + 1), At(0, row));
            sea.AddTriangle(farRight, At(width, row), At(width, row + 1));
        }
        for (var column = 0; column < width; column++)
        {
            sea.AddTriangle(farLeft, At(column + 1, depth), At(column, depth));
            sea.AddTriangle(nearRight, At(column, 0), At(column + 1, 0));
        }
        sea.AddTriangle(nearLeft, farLeft, At(0, depth));
        sea.AddTriangle(farLeft, farRight, At(width, depth));
        sea.AddTriangle(farRight, nearRight, At(width, 0));
        sea.AddTriangle(nearRight, nearLeft, At(0, 0));
        return sea.Build("sea");

        int Add(float cornerX, float cornerZ) => sea.Add(MeshBuilder.CreateGroundVertex(cornerX, height, cornerZ));
        int At(int column, int row) => row * (width + 1) + column;
    }

    /// <summary>Creates the walls and floors of the holes. They quickly get darker with depth.</summary>
    public static Mesh CreatePits(int width, int depth, float x, float z, Func<int, int, LiquidCell> cellAt, Func<int, int, float> topAt)
    {
        (float Y, Vector4 Colour)[] levels =
        [
            (0, new(.36f, .20f, .62f, .5f)), (-.35f, new(.13f, .06f, .28f, .5f)),
            (-1, new(.03f, .012f, .08f, .5f)), (-PitDepth, new(.012f, .004f, .035f, .5f)),
        ];
        var pits = new MeshBuilder();
        for (var row = 0; row < depth; row++)
            for (var column = 0; column < width; column++)
            {
                if (cellAt(column, row) != LiquidCell.Hole) continue;
                var centre = new Vector3(x + column + .5f, 0, z + row + .5f);
                levels[0].Y = topAt(column, row);
                foreach (var (i, j) in ((int, int)[])[(0, 1), (1, 0), (0, -1), (-1, 0)])
                    if (cellAt(column + i, row + j) != LiquidCell.Hole) AddWall(centre, new(i, 0, j));
                AddGround(centre);
            }
        return pits.Build("pits");

        void AddWall(Vector3 centre, Vector3 side)
        {
            var along = new Vector3(side.Z, 0, -side.X) / 2;
            var (left, right) = (centre + side * .485f - along, centre + side * .485f + along);
            for (var i = 1; i < levels.Length; i++)
                pits.AddQuad(CreateVertex(left, levels[i], -side), CreateVertex(left, levels[i - 1], -side),
                    CreateVertex(right, levels[i - 1], -side), CreateVertex(right, levels[i], -side));
        }

        void AddGround(Vector3 centre)
        {
            MeshVertex At(float dx, float dz) => CreateVertex(centre + new Vector3(dx, 0, dz), levels[^1], Vector3.UnitY);
            pits.AddQuad(At(-.5f, -.5f), At(-.5f, .5f), At(.5f, .5f), At(.5f, -.5f));
        }

        static MeshVertex CreateVertex(Vector3 at, (float Y, Vector4 Colour) level, Vector3 normal) =>
            new(at with { Y = level.Y }, normal, level.Colour, default);
    }

    /// <summary>
    /// Returns the value of "_MapRect" for the shaders. The cells have size 1, and the corner of the first cell lies at the given position.
    /// </summary>
    public static Vector4 GetMapRect(Texture map, float x, float z) =>
        new(x - Margin, z - Margin, (float)map.Width / PixelsPerCell, (float)map.Height / PixelsPerCell);
}
