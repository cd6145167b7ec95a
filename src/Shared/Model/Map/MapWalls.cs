using System.Numerics;

namespace Common;

/// <summary>Turns the boxes on a map into collision shapes. Adjacent ones are merged to keep their number low.</summary>
static class MapWalls
{
    /// <param name="toPosition">Converts a point of the grid, in cells from the lower left corner, to a position.</param>
    public static IEnumerable<ScenePhyInfo> Build(MapTile[,] cells, Func<float, float, Vector3> toPosition)
    {
        var processed = new bool[cells.GetLength(0), cells.GetLength(1)];
        for (var z = 0; z < cells.GetLength(1); z++)
            for (var x = 0; x < cells.GetLength(0); x++)
            {
                var tile = cells[x, z];
                if (processed[x, z] || tile.Shape != MapShape.Box) continue;
                var (width, depth) = (1, 1);
                while (CanMerge(x + width, 1, z)) width++;
                while (z + depth < cells.GetLength(1) && CanMerge(x, width, z + depth)) depth++;
                for (var i = 0; i < width * depth; i++) processed[x + i % width, z + i / width] = true;
                yield return CreateWall(new PhyRectInfo { Hx = width / 2f, Hy = depth / 2f, Group = tile.Layer, Top = tile.Height },
                    toPosition(x + width / 2f, z + depth / 2f));

                bool CanMerge(int left, int count, int row)
                {
                    for (var i = left; i < left + count; i++)
                        if (i >= cells.GetLength(0) || processed[i, row] || cells[i, row] != tile) return false;
                    return true;
                }
            }
    }

    public static ScenePhyInfo CreateWall(PhyInfo shape, Vector3 position) =>
        new() { PhyInfo = shape, Pos = position, Rot = Quaternion.Identity, Scale = Vector3.One };
}
