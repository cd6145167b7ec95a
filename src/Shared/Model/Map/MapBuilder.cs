using System.Numerics;
using Base;

namespace Common;

/// <summary>Builds the layout of a match from a drawn map.</summary>
sealed class MapBuilder
{
    /// <summary>High enough that no character can leap over the border.</summary>
    const float BorderHeight = 10, BorderWidth = 10;

    readonly MapTile[,] tiles, cells;
    readonly int[,] areas;
    readonly int size;
    readonly IReadOnlyCollection<MapTile> legend;
    readonly MapSurroundings surroundings;
    readonly Dictionary<char, int> occurrences = [];
    readonly List<MapPiece> pieces = [];
    readonly List<MapStart> starts = [];
    readonly List<EntityAppearInfo> entities = [];
    readonly List<FixtureBlockSpawnInfo> blocks = [];
    readonly Dictionary<char, EntitySpawnInfo> spawns = [];
    readonly Dictionary<string, List<Vector3>> taggedPositions = [];
    readonly List<ScenePhyInfo> roundWalls = [];

    public MapBuilder(MapFile mapFile)
    {
        (tiles, size, legend, surroundings) = (mapFile.Tiles, mapFile.Size, mapFile.Legend, mapFile.Surroundings);
        cells = new MapTile[tiles.GetLength(0) * size, tiles.GetLength(1) * size];
        areas = new int[cells.GetLength(0), cells.GetLength(1)];
    }

    public GameMap Build(string name)
    {
        PlaceObjects();
        PlaceFloor();
        var sea = OpenSea.CreateWalls(cells, BorderHeight);
        return new GameMap(name, cells, areas, sea, size)
        {
            Walls = [.. MapWalls.Build(cells, ToPosition), .. roundWalls, .. MapWalls.Build(sea, ToPosition), .. CreateBorder()],
            Pieces = pieces, Starts = starts, TaggedPositions = taggedPositions,
            Entities = entities, Blocks = blocks, Spawns = [.. spawns.Values],
            Legend = legend, Surroundings = surroundings,
        };
    }

    /// <summary>Converts a point of the grid, in cells from the lower left corner, to a position.</summary>
    Vector3 ToPosition(float x, float z) => new(x - cells.GetLength(0) / 2 - 0.5f, 0, z - cells.GetLength(1) / 2 - 0.5f);

    void PlaceObjects()
    {
        var joined = new bool[tiles.GetLength(0), tiles.GetLength(1)];
        for (var row = 0; row < tiles.GetLength(1); row++)
            for (var column = 0; column < tiles.GetLength(0); column++)
            {
                var tile = tiles[column, row];
                var left = column * size;
                var bottom = (tiles.GetLength(1) - 1 - row) * size;
                var index = occurrences.GetValueOrDefault(tile.Symbol);
                Fill(left, bottom, tile, GetCyclic(tile.Area, index, -1));
                if (joined[column, row]) continue;
                var centre = tile.JoinsNeighbours ? Join(tile, column, row, joined) : ToPosition(left + size / 2f, bottom + size / 2f);
                occurrences[tile.Symbol] = index + 1;
                PlaceContents(tile, index, centre);
            }
    }

    /// <summary>Fills the square of cells that a symbol represents.</summary>
    void Fill(int left, int bottom, MapTile tile, int area)
    {
        for (var x = left; x < left + size; x++)
            for (var z = bottom; z < bottom + size; z++) (cells[x, z], areas[x, z]) = (tile, area);
    }

    /// <summary>Marks all connected tiles of the same kind as joined, and returns the centre of the area that they cover.</summary>
    Vector3 Join(MapTile tile, int column, int row, bool[,] joined)
    {
        var (left, right, top, bottom) = (column, column, row, row);
        FloodFill(column, row);
        return ToPosition((left + right + 1) / 2f * size, (tiles.GetLength(1) - (top + bottom + 1) / 2f) * size);

        void FloodFill(int x, int y)
        {
            if (x < 0 || y < 0 || x >= tiles.GetLength(0) || y >= tiles.GetLength(1)) return;
            if (joined[x, y] || tiles[x, y] != tile) return;
            joined[x, y] = true;
            (left, right) = (Math.Min(left, x), Math.Max(right, x));
            (top, bottom) = (Math.Min(top, y), Math.Max(bottom, y));
            FloodFill(x + 1, y);
            FloodFill(x - 1, y);
            FloodFill(x, y + 1);
            FloodFill(x, y - 1);
        }
    }

    void PlaceContents(MapTile tile, int index, Vector3 centre)
    {
        if (tile.Shape == MapShape.Circle)
        {
            PhyCircleInfo circle = new() { Radius = tile.Radius, Group = tile.Layer, Top = tile.Height };
            roundWalls.Add(MapWalls.CreateWall(circle, MoveToCell(centre)));
        }
        if (tile.Model.Length > 0 && !tile.IsTallGrass)
            AddModels(tile, tile.Model[index % tile.Model.Length], tile.Shape == MapShape.Circle ? MoveToCell(centre) : centre);
        if (tile.Start is { } faction) starts.Add(new MapStart(faction, centre, Space.LookAlong(-centre)));
        var tag = GetCyclic(tile.Tag, index, "");
        if (tag != "")
        {
            taggedPositions.TryAdd(tag, []);
            taggedPositions[tag].Add(centre);
        }
        var classId = GetCyclic(tile.Entity, index, 0);
        if (classId > 0) AddEntity(classId, GetCyclic(tile.Area, index, -1), tag, tile.JoinsNeighbours ? centre : MoveToCell(centre));
        if (tile.Spawn.Length > 0) AddSpawn(tile, centre);
    }

    /// <summary>
    /// Returns the middle of the nearest cell. The middle of a symbol may lie between cells. Robots wouldn't find their way around an
    /// obstacle there, because paths lead from cell to cell.
    /// </summary>
    static Vector3 MoveToCell(Vector3 position) => new(GameMap.ToCell(position.X), position.Y, GameMap.ToCell(position.Z));

    /// <param name="area">The navigation area that the entity blocks; -1 for none.</param>
    void AddEntity(int classId, int area, string tag, Vector3 position)
    {
        var rot = FaceCentre(position);
        if (area >= 0) blocks.Add(new FixtureBlockSpawnInfo { ClassId = classId, pos = position, Rot = rot, NavMask = area });
        else entities.Add(new EntityAppearInfo { ClassId = classId, Pos = position, Rot = rot, Scale = Vector3.One, Tag = tag });
    }

    /// <summary>Adds a position to the spawner of a symbol. Each position adds one to the maximum number of items.</summary>
    void AddSpawn(MapTile tile, Vector3 position)
    {
        if (!spawns.TryGetValue(tile.Symbol, out var spawn))
        {
            spawn = new EntitySpawnInfo
            {
                IdList = [.. tile.Spawn], WeightList = [.. tile.Spawn.Select(_ => 1)],
                InitialAmount = tile.Amount, UpdateAmount = tile.Amount, UpdateDelay = tile.RespawnSeconds,
            };
            spawns.Add(tile.Symbol, spawn);
        }
        spawn.PosList.Add(position);
        spawn.MaxAmount++;
    }

    /// <summary>Adds a tile's model. A solid box is repeated in each cell; anything else appears only once.</summary>
    void AddModels(MapTile tile, string model, Vector3 centre)
    {
        var cellsPerSide = tile.Shape == MapShape.Box ? size : 1;
        var first = centre - new Vector3(cellsPerSide - 1, 0, cellsPerSide - 1) / 2;
        for (var i = 0; i < cellsPerSide * cellsPerSide; i++)
            pieces.Add(new MapPiece(model, first + new Vector3(i % cellsPerSide, 0, i / cellsPerSide), IsFloor: false));
    }

    static T GetCyclic<T>(T[] list, int index, T fallback) => list.Length == 0 ? fallback : list[index % list.Length];

    /// <summary>Returns the rotation towards the middle of the map, along the nearer axis of the grid.</summary>
    static Quaternion FaceCentre(Vector3 position) => MathF.Abs(position.X) > MathF.Abs(position.Z)
        ? Space.LookAlong(new Vector3(-position.X, 0, 0)) : Space.LookAlong(new Vector3(0, 0, -position.Z));

    void PlaceFloor()
    {
        for (var x = 0; x < cells.GetLength(0); x++)
            for (var z = 0; z < cells.GetLength(1); z++)
                if (FindFloorModels(x, z) is { Length: > 0 } models)
                    pieces.Add(new MapPiece(models[(x + z) % models.Length], ToPosition(x + 0.5f, z + 0.5f), IsFloor: true));
    }

    /// <summary>
    /// Returns the floor models of a cell. A cell without its own floor gets the most common floor among the nearest cells.
    /// </summary>
    string[] FindFloorModels(int x, int z)
    {
        if (cells[x, z].Ground is { } own) return own;
        for (var radius = 1; radius < cells.Length; radius++)
        {
            var counts = new Dictionary<string, (int Count, string[] Models)>();
            for (var i = Math.Max(0, x - radius); i <= Math.Min(cells.GetLength(0) - 1, x + radius); i++)
                for (var j = Math.Max(0, z - radius); j <= Math.Min(cells.GetLength(1) - 1, z + radius); j++)
                    if (cells[i, j].Ground is { Length: > 0 } models)
                        counts[models[0]] = (counts.GetValueOrDefault(models[0]).Count + 1, models);
            if (counts.Count > 0) return counts.Values.MaxBy(floor => floor.Count).Models;
        }
        return [];
    }

    IEnumerable<ScenePhyInfo> CreateBorder()
    {
        var (width, depth) = (cells.GetLength(0), cells.GetLength(1));
        ScenePhyInfo Side(float x, float z, float hx, float hz) =>
            MapWalls.CreateWall(new PhyRectInfo { Hx = hx, Hy = hz, Group = ColliderGroup.Border, Top = BorderHeight }, ToPosition(x, z));
        const float Half = BorderWidth / 2;
        yield return Side(-Half, depth / 2f, Half, depth / 2f + BorderWidth);
        yield return Side(width + Half, depth / 2f, Half, depth / 2f + BorderWidth);
        yield return Side(width / 2f, -Half, width / 2f, Half);
        yield return Side(width / 2f, depth + Half, width / 2f, Half);
    }
}
