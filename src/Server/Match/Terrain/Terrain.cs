using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// What lies on the cells of the floor, and what becomes of it. Who stands in it is the business of <see cref="Footing"/>.
/// </summary>
/// <remarks><see cref="Come"/> is the only door. What lies for a while is an entry in the agenda that asks whether the same cell still lies there.</remarks>
sealed class Terrain
{
    /// <summary>Seconds until the map's own oil comes back after it has burnt. At once, fire and water in one pool would never end.</summary>
    const float Regrowth = 20;

    /// <summary>So many cells away from deep water there is land.</summary>
    const int Far = 8;

    readonly Match match;
    readonly GameGridTerrain cells;

    /// <summary>The classes that the map shows.</summary>
    readonly Dictionary<int, int> drawn;

    readonly Dictionary<int, GameEntity?> sources = [];

    /// <summary>What the clients don't know yet: the new classes of cells, 0 for bare ground.</summary>
    readonly Dictionary<int, int> news = [];

    public Terrain(Match match)
    {
        (this.match, cells) = (match, match.Game.GridTerrain ?? new GameGridTerrain { Info = new() });
        drawn = cells.Info.GridTerrainPoses.Zip(cells.Info.GridTerrainIds).ToDictionary(cell => cell.First, cell => cell.Second);
        cells.AddGrid(drawn);
        cells.Apply();
    }

    /// <summary>All that isn't bare ground, as it is now.</summary>
    public IEnumerable<KeyValuePair<int, int>> Cells => cells.GridTerrainDict.Select(cell => KeyValuePair.Create(cell.Key, cell.Value.Info.ClassId));

    /// <summary>The middles of all cells in which one can hide now.</summary>
    public IEnumerable<Vector3> Grass => cells.GridTerrainDict.Values.OfType<GridTerrainGrassEntity>().Select(cell => cells.Grid2Vector(cell.Grid));

    public GridTerrainEntity? At(Vector3 place) => cells.GetTerrain(cells.Vector2Grid(place));

    /// <summary>Whether it swallows whatever comes to lie there.</summary>
    public bool IsDeep(Vector3 place) => cells.GetTerrainType(place) is GridTerrainType.Fall or GridTerrainType.WaterDeep;

    /// <summary>Whether somebody at a place has nothing below his middle. Between two cells of one hole there is no edge.</summary>
    public bool IsOverHole(Vector3 place)
    {
        const float Edge = 0.15f;
        foreach (var (x, z) in ((float, float)[])[(-Edge, -Edge), (Edge, -Edge), (-Edge, Edge), (Edge, Edge)])
            if (cells.GetTerrainType(place + new Vector3(x, 0, z)) != GridTerrainType.Fall) return false;
        return true;
    }

    /// <summary>The nearest place where a thing can lie.</summary>
    public Vector3 Firm(Vector3 place)
    {
        var ground = match.Movement.Ground;
        if (!IsDeep(place) && ground.IsOn(place, match.Game.NavMask)) return place;
        var middle = cells.Vector2GridPos(place) with { Y = place.Y };
        return (from x in Enumerable.Range(-Far, 2 * Far + 1)
                from z in Enumerable.Range(-Far, 2 * Far + 1)
                let other = middle + new Vector3(x, 0, z) * cells.Info.GridSize
                where !IsDeep(other) && ground.IsOn(other, match.Game.NavMask)
                orderby Vector3.Distance(other, place)
                select other).FirstOrDefault(ground.Nearest(place, match.Game.NavMask));
    }

    /// <summary>Who has laid what lies on a cell; none for the map's own.</summary>
    public GameEntity? SourceOf(GridTerrainEntity cell) => sources.GetValueOrDefault(cell.Grid);

    /// <summary>Something comes over the floor round a place: fire, water, ice or oil.</summary>
    /// <param name="toBareGround">Whether it also stays where nothing lies.</param>
    public void Come(Vector3 place, float radius, GridTerrainType kind, GameEntity? source, bool toBareGround)
    {
        var (size, middle) = (cells.Info.GridSize, cells.Vector2GridPos(place));
        var reach = (int)MathF.Ceiling(radius / size);
        for (var z = -reach; z <= reach; z++)
            for (var x = -reach; x <= reach; x++)
            {
                var centre = middle + new Vector3(x, 0, z) * size;
                if (x == 0 && z == 0 || Vector3.Distance(centre, place with { Y = 0 }) <= radius) Come(cells.Vector2Grid(centre), kind, source, toBareGround);
            }
    }

    /// <summary>Tells the clients what has changed in this step.</summary>
    public void Tell()
    {
        foreach (var changed in news.Where(cell => cell.Value > 0).Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
            match.Tell(MsgType.GAME_GRID_TERRAIN_UPDATED, new GameGridTerrainUpdatedMsg { UpdatedDict = changed.ToDictionary() });
        foreach (var cleared in news.Where(cell => cell.Value == 0).Select(cell => cell.Key).Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
            match.Tell(MsgType.GAME_GRID_TERRAIN_CLEAR_LIST, new GameGridTerrainClearListMsg { ClearList = [.. cleared] });
        news.Clear();
    }

    void Come(int grid, GridTerrainType kind, GameEntity? source, bool toBareGround)
    {
        if (cells.GetTerrain(grid) is not { Info: var now })
        {
            if (toBareGround && IsFloor(grid) && cells.Info.GridTerrainTypeDict.GetValueOrDefault(kind) is > 0 and var laid) Lay(grid, laid, source);
            return;
        }
        var next = GridTerrainManager.Instance.GetGridTerrainType(now.Type, kind);
        if (next == GridTerrainType.None) Restore(grid, now);
        // What is spilt once more begins its time anew.
        else if (next == now.Type && next == kind && now is { Duration: > 0, Type: GridTerrainType.Oil or GridTerrainType.Water }) Lay(grid, now.ClassId, source);
        else if (next != now.Type && now.GetChangedClassId(next) is > 0 and var changed) Lay(grid, changed, source);
    }

    bool IsFloor(int grid) => match.Game.Info.Map!.At(cells.Grid2Vector(grid)) is { Shape: not MapShape.Box };

    void Lay(int grid, int classId, GameEntity? source)
    {
        var wasDeep = cells.GetTerrain(grid) is { Info.Type: GridTerrainType.WaterDeep };
        cells.UpdateGrid(grid, classId);
        match.Paths.LookAgain(wasDeep != cells.GetTerrain(grid) is { Info.Type: GridTerrainType.WaterDeep });
        (news[grid], sources[grid]) = (classId, source);
        if (cells.GetTerrain(grid) is not { Info: var info } cell) return;
        if (info is GridTerrainFireInfo { Interval: > 0 } fire) match.Agenda.In(fire.Interval, "a fire", () =>
        {
            if (cells.GetTerrain(grid) != cell) return;
            foreach (var side in GameGridTerrain.Beside) Come(cells.Vector2Grid(cells.Grid2Vector(grid) + side * cells.Info.GridSize), GridTerrainType.Fire, source, toBareGround: false);
        });
        if (info.Duration > 0) match.Agenda.In(info.Duration, "the floor", () =>
        {
            if (cells.GetTerrain(grid) != cell) return;
            if (info.LifeEndTerrainClassId > 0) Lay(grid, info.LifeEndTerrainClassId, source);
            else Restore(grid, info);
        });
    }

    /// <summary>The cell is again as the map shows it; burnt oil comes back later.</summary>
    void Restore(int grid, GridTerrainInfo before)
    {
        var own = drawn.GetValueOrDefault(grid);
        if (own > 0 && !(before.Type == GridTerrainType.Fire && IsOil(own)))
        {
            if (own != before.ClassId) Lay(grid, own, null);
            return;
        }
        cells.ClearGrid(grid);
        match.Paths.LookAgain(isDeep: false);
        news[grid] = 0;
        if (own > 0) match.Agenda.In(Regrowth, "burnt oil", () =>
        {
            if (cells.GetTerrain(grid) == null) Lay(grid, own, null);
        });
    }

    static bool IsOil(int classId) => GridTerrainManager.Instance.GetGridTerrainInfo(classId)?.Type == GridTerrainType.Oil;
}
