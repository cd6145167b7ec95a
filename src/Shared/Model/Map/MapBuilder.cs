using System.Numerics;
using Base;

namespace Common;

/// <summary>Makes the ground of a match from a drawn map.</summary>
sealed class MapBuilder
{
    /// <summary>Nobody leaps over it.</summary>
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

    public MapBuilder(MapFile text)
    {
        (tiles, size, legend, surroundings) = (text.Tiles, text.Size, text.Legend, text.Surroundings);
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
            Walls = [.. MapWalls.Build(cells, Place), .. MapWalls.Build(sea, Place), .. Border()],
            Pieces = pieces, Starts = starts, TaggedPositions = taggedPositions,
            Entities = entities, Blocks = blocks, Spawns = [.. spawns.Values],
            Legend = legend, Surroundings = surroundings,
        };
    }

    /// <summary>The place of a point of the grid, counted in cells from the lower left corner.</summary>
    Vector3 Place(float x, float z) => new(x - cells.GetLength(0) / 2 - 0.5f, 0, z - cells.GetLength(1) / 2 - 0.5f);

    void PlaceObjects()
    {
        var joined = new bool[tiles.GetLength(0), tiles.GetLength(1)];
        for (var row = 0; row < tiles.GetLength(1); row++)
            for (var column = 0; column < tiles.GetLength(0); column++)
            {
                var sign = tiles[column, row];
                var left = column * size;
                var bottom = (tiles.GetLength(1) - 1 - row) * size;
                var index = occurrences.GetValueOrDefault(sign.Sign);
                Fill(left, bottom, sign, GetCyclic(sign.Area, index, -1));
                if (joined[column, row]) continue;
                var middle = sign.JoinsNeighbours ? Join(sign, column, row, joined) : Place(left + size / 2f, bottom + size / 2f);
                occurrences[sign.Sign] = index + 1;
                PlaceContents(sign, index, middle);
            }
    }

    /// <summary>Lays the square of cells that a sign stands for.</summary>
    void Fill(int left, int bottom, MapTile sign, int area)
    {
        for (var x = left; x < left + size; x++)
            for (var z = bottom; z < bottom + size; z++) (cells[x, z], areas[x, z]) = (sign, area);
    }

    /// <summary>Takes all signs that touch this one; their middle is the place of the thing.</summary>
    Vector3 Join(MapTile sign, int column, int row, bool[,] joined)
    {
        var (left, right, top, bottom) = (column, column, row, row);
        FloodFill(column, row);
        return Place((left + right + 1) / 2f * size, (tiles.GetLength(1) - (top + bottom + 1) / 2f) * size);

        void FloodFill(int x, int y)
        {
            if (x < 0 || y < 0 || x >= tiles.GetLength(0) || y >= tiles.GetLength(1)) return;
            if (joined[x, y] || tiles[x, y] != sign) return;
            joined[x, y] = true;
            (left, right) = (Math.Min(left, x), Math.Max(right, x));
            (top, bottom) = (Math.Min(top, y), Math.Max(bottom, y));
            FloodFill(x + 1, y);
            FloodFill(x - 1, y);
            FloodFill(x, y + 1);
            FloodFill(x, y - 1);
        }
    }

    void PlaceContents(MapTile sign, int index, Vector3 middle)
    {
        if (sign.Model.Length > 0 && !sign.IsTallGrass) AddModels(sign, sign.Model[index % sign.Model.Length], middle);
        if (sign.Start is { } faction) starts.Add(new MapStart(faction, middle, Space.LookAlong(-middle)));
        var tag = GetCyclic(sign.Tag, index, "");
        if (tag != "")
        {
            taggedPositions.TryAdd(tag, []);
            taggedPositions[tag].Add(middle);
        }
        var classId = GetCyclic(sign.Entity, index, 0);
        if (classId > 0) AddEntity(classId, GetCyclic(sign.Area, index, -1), tag, middle);
        if (sign.Spawn.Length > 0) AddSpawn(sign, middle);
    }

    /// <param name="area">The navigation area that it closes; -1 for none.</param>
    void AddEntity(int classId, int area, string tag, Vector3 place)
    {
        var rot = FaceCentre(place);
        if (area >= 0) blocks.Add(new FixtureBlockSpawnInfo { ClassId = classId, pos = place, Rot = rot, NavMask = area });
        else entities.Add(new EntityAppearInfo { ClassId = classId, Pos = place, Rot = rot, Scale = Vector3.One, Tag = tag });
    }

    /// <summary>All places of a sign share their items: one can lie at each.</summary>
    void AddSpawn(MapTile sign, Vector3 place)
    {
        if (!spawns.TryGetValue(sign.Sign, out var spawn))
        {
            spawn = new EntitySpawnInfo
            {
                IdList = [.. sign.Spawn], WeightList = [.. sign.Spawn.Select(_ => 1)],
                InitialAmount = sign.Amount, UpdateAmount = sign.Amount, UpdateDelay = sign.RespawnSeconds,
            };
            spawns.Add(sign.Sign, spawn);
        }
        spawn.PosList.Add(place);
        spawn.MaxAmount++;
    }

    /// <summary>What stops like a box fills each of the cells that a sign stands for; all else stands in their middle.</summary>
    void AddModels(MapTile sign, string model, Vector3 middle)
    {
        var across = sign.Shape == MapShape.Box ? size : 1;
        var first = middle - new Vector3(across - 1, 0, across - 1) / 2;
        for (var i = 0; i < across * across; i++)
            pieces.Add(new MapPiece(model, first + new Vector3(i % across, 0, i / across), IsFloor: false));
    }

    static T GetCyclic<T>(T[] list, int index, T none) => list.Length == 0 ? none : list[index % list.Length];

    /// <summary>Towards the middle of the map, but square to the grid.</summary>
    static Quaternion FaceCentre(Vector3 place) => MathF.Abs(place.X) > MathF.Abs(place.Z)
        ? Space.LookAlong(new Vector3(-place.X, 0, 0)) : Space.LookAlong(new Vector3(0, 0, -place.Z));

    void PlaceFloor()
    {
        for (var x = 0; x < cells.GetLength(0); x++)
            for (var z = 0; z < cells.GetLength(1); z++)
                if (FindFloorModels(x, z) is { Length: > 0 } models)
                    pieces.Add(new MapPiece(models[(x + z) % models.Length], Place(x + 0.5f, z + 0.5f), IsFloor: true));
    }

    /// <summary>The floor of a cell; without one of its own, the one that most of the nearest cells have.</summary>
    string[] FindFloorModels(int x, int z)
    {
        if (cells[x, z].Ground is { } own) return own;
        for (var reach = 1; reach < cells.Length; reach++)
        {
            var around = new Dictionary<string, (int Count, string[] Models)>();
            for (var i = Math.Max(0, x - reach); i <= Math.Min(cells.GetLength(0) - 1, x + reach); i++)
                for (var j = Math.Max(0, z - reach); j <= Math.Min(cells.GetLength(1) - 1, z + reach); j++)
                    if (cells[i, j].Ground is { Length: > 0 } models)
                        around[models[0]] = (around.GetValueOrDefault(models[0]).Count + 1, models);
            if (around.Count > 0) return around.Values.MaxBy(floor => floor.Count).Models;
        }
        return [];
    }

    IEnumerable<ScenePhyInfo> Border()
    {
        var (width, depth) = (cells.GetLength(0), cells.GetLength(1));
        ScenePhyInfo Side(float x, float z, float hx, float hz) =>
            MapWalls.CreateWall(new PhyRectInfo { Hx = hx, Hy = hz, Group = ColliderGroup.Border, Top = BorderHeight }, Place(x, z));
        const float Half = BorderWidth / 2;
        yield return Side(-Half, depth / 2f, Half, depth / 2f + BorderWidth);
        yield return Side(width + Half, depth / 2f, Half, depth / 2f + BorderWidth);
        yield return Side(width / 2f, -Half, width / 2f, Half);
        yield return Side(width / 2f, depth + Half, width / 2f, Half);
    }
}
