namespace Common;

/// <summary>
/// Closes the sea around a map, except for the cells along the shore, because the scenery beyond would hide characters that swim or jump
/// into it. Sea behind a wall is closed completely. Ponds and bays without a connection to the open sea stay open.
/// </summary>
static class OpenSea
{
    static readonly MapTile openTile = new() { Symbol = ' ' };

    /// <returns>A wall for each closed cell, and an empty tile for all others.</returns>
    public static MapTile[,] CreateWalls(MapTile[,] cells, float height)
    {
        var (width, depth) = (cells.GetLength(0), cells.GetLength(1));
        var sea = cells[0, 0];
        var closedTile = new MapTile { Symbol = sea.Symbol };
        closedTile.MakeWall(ColliderGroup.Border, height);
        var walls = new MapTile[width, depth];
        for (var x = 0; x < width; x++)
            for (var z = 0; z < depth; z++) walls[x, z] = openTile;
        if (sea.Ground is not []) return walls;

        var cellsToVisit = new Stack<(int X, int Z)>();
        for (var x = 0; x < width; x++)
            for (var z = 0; z < depth; z++)
                if (x == 0 || z == 0 || x == width - 1 || z == depth - 1) cellsToVisit.Push((x, z));
        while (cellsToVisit.TryPop(out var cell))
        {
            var (x, z) = cell;
            if (x < 0 || z < 0 || x >= width || z >= depth) continue;
            if (walls[x, z] == closedTile || !IsOffshore(x, z)) continue;
            walls[x, z] = closedTile;
            cellsToVisit.Push((x - 1, z));
            cellsToVisit.Push((x + 1, z));
            cellsToVisit.Push((x, z - 1));
            cellsToVisit.Push((x, z + 1));
        }
        return walls;

        bool IsOffshore(int x, int z)
        {
            for (var i = Math.Max(0, x - 1); i <= Math.Min(width - 1, x + 1); i++)
                for (var j = Math.Max(0, z - 1); j <= Math.Min(depth - 1, z + 1); j++)
                    if (cells[i, j] != sea && cells[i, j].Shape != MapShape.Box) return false;
            return true;
        }
    }
}
