using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// What lies on the cells of the floor, and what becomes of it. Who stands in it is the business of <see cref="TerrainEffects"/>.
/// </summary>
/// <remarks>
/// <see cref="Spread"/> is the only door. What lies for a while is an entry in the agenda that asks whether the same cell still lies there.
/// </remarks>
sealed class Terrain
{
    /// <summary>
    /// Seconds until the map's own oil comes back after it has burnt. At once, fire and water in one pool would never end.
    /// </summary>
    const float OilRestoreSeconds = 20;

    /// <summary>So many cells away from deep water there is land.</summary>
    const int Far = 8;

    /// <summary>Whoever has nothing below these points round his middle falls.</summary>
    static readonly Vector3[] soles = [new(-0.15f, 0, -0.15f), new(0.15f, 0, -0.15f), new(-0.15f, 0, 0.15f), new(0.15f, 0, 0.15f)];

    readonly Match match;
    readonly GameGridTerrain cells;

    /// <summary>The classes that the map shows.</summary>
    readonly Dictionary<int, int> drawn;

    readonly Dictionary<int, GameEntity?> sources = [];

    /// <summary>What the clients don't know yet: the new classes of cells, 0 for bare ground.</summary>
    readonly Dictionary<int, int> pendingChanges = [];

    public Terrain(Match match)
    {
        (this.match, cells) = (match, match.Game.GridTerrain ?? new GameGridTerrain { Info = new() });
        drawn = cells.Info.GridTerrainPoses.Zip(cells.Info.GridTerrainIds).ToDictionary(cell => cell.First, cell => cell.Second);
        cells.AddGrid(drawn);
        cells.Apply();
    }

    /// <summary>All that isn't bare ground, as it is now.</summary>
    public IEnumerable<KeyValuePair<int, int>> Cells =>
        cells.GridTerrainDict.Select(cell => KeyValuePair.Create(cell.Key, cell.Value.Info.ClassId));

    /// <summary>The middles of all cells in which one can hide now.</summary>
    public IEnumerable<Vector3> Grass =>
        cells.GridTerrainDict.Values.OfType<GridTerrainGrassEntity>().Select(cell => cells.Grid2Vector(cell.Grid));

    public GridTerrainEntity? At(Vector3 place) => cells.GetTerrain(cells.Vector2Grid(place));

    /// <summary>Whether it swallows whatever comes to lie there.</summary>
    public bool IsDeep(Vector3 place) => cells.GetTerrainType(place) is GridTerrainType.Fall or GridTerrainType.WaterDeep;

    /// <summary>Whether somebody at a place has nothing below his middle. Between two cells of one hole there is no edge.</summary>
    public bool IsOverHole(Vector3 place)
    {
        foreach (var sole in soles)
            if (cells.GetTerrainType(place + sole) != GridTerrainType.Fall) return false;
        return true;
    }

    /// <summary>The nearest place where a thing can lie.</summary>
    public Vector3 NearestGround(Vector3 place)
    {
        var ground = match.Movement.Ground;
        if (!IsDeep(place) && ground.IsWalkable(place, match.Game.NavMask)) return place;
        var middle = cells.Vector2GridPos(place) with { Y = place.Y };
        return (from x in Enumerable.Range(-Far, 2 * Far + 1)
                from z in Enumerable.Range(-Far, 2 * Far + 1)
                let other = middle + new Vector3(x, 0, z) * cells.Info.GridSize
                where !IsDeep(other) && ground.IsWalkable(other, match.Game.NavMask)
                orderby Vector3.Distance(other, place)
                select other).FirstOrDefault(ground.FindNearestWalkable(place, match.Game.NavMask));
    }

    /// <summary>Who has laid what lies on a cell; none for the map's own.</summary>
    public GameEntity? SourceOf(GridTerrainEntity cell) => sources.GetValueOrDefault(cell.Grid);

    /// <summary>Something comes over the floor round a place: fire, water, ice or oil.</summary>
    /// <param name="toBareGround">Whether it also stays where nothing lies.</param>
    public void Spread(Vector3 place, float radius, GridTerrainType kind, GameEntity? source, bool toBareGround)
    {
        var size = cells.Info.GridSize;
        var middle = cells.Vector2GridPos(place);
        var reach = (int)MathF.Ceiling(radius / size);
        for (var z = -reach; z <= reach; z++)
            for (var x = -reach; x <= reach; x++)
            {
                var centre = middle + new Vector3(x, 0, z) * size;
                var isIn = centre == middle || Vector3.Distance(centre, place with { Y = 0 }) <= radius;
                if (isIn) SpreadTo(cells.Vector2Grid(centre), kind, source, toBareGround);
            }
    }

    /// <summary>Tells the clients what has changed in this step.</summary>
    public void BroadcastChanges()
    {
        foreach (var changed in pendingChanges.Where(cell => cell.Value > 0).Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
            match.Broadcast(MsgType.GAME_GRID_TERRAIN_UPDATED, new GameGridTerrainUpdatedMsg { UpdatedDict = changed.ToDictionary() });
        var bare = pendingChanges.Where(cell => cell.Value == 0).Select(cell => cell.Key);
        foreach (var cleared in bare.Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
            match.Broadcast(MsgType.GAME_GRID_TERRAIN_CLEAR_LIST, new GameGridTerrainClearListMsg { ClearList = [.. cleared] });
        pendingChanges.Clear();
    }

    void SpreadTo(int grid, GridTerrainType kind, GameEntity? source, bool toBareGround)
    {
        if (cells.GetTerrain(grid) is not { Info: var now })
        {
            var laid = toBareGround && IsFloor(grid) ? cells.Info.GridTerrainTypeDict.GetValueOrDefault(kind) : 0;
            if (laid > 0) SetCell(grid, laid, source);
            return;
        }
        var next = GridTerrainManager.Instance.GetGridTerrainType(now.Type, kind);
        if (next == GridTerrainType.None) Restore(grid, now);
        else if (next != now.Type)
        {
            var changed = now.GetChangedClassId(next);
            if (changed > 0) SetCell(grid, changed, source);
        }
        // What is spilt once more begins its time anew.
        else if (next == kind && IsSpilt(now)) SetCell(grid, now.ClassId, source);
    }

    static bool IsSpilt(GridTerrainInfo info) => info is { Duration: > 0, Type: GridTerrainType.Oil or GridTerrainType.Water };

    bool IsFloor(int grid) => match.Game.Info.Map!.TileAt(cells.Grid2Vector(grid)) is { Shape: not MapShape.Box };

    void SetCell(int grid, int classId, GameEntity? source)
    {
        var wasDeep = IsDeepWater(grid);
        cells.UpdateGrid(grid, classId);
        match.PathFinder.Invalidate(isDeep: wasDeep != IsDeepWater(grid));
        (pendingChanges[grid], sources[grid]) = (classId, source);
        if (cells.GetTerrain(grid) is not { Info: var info }) return;
        if (info is GridTerrainFireInfo { Interval: > 0 } fire) UnlessChanged(grid, fire.Interval, "a fire", () =>
        {
            var beside = GameGridTerrain.Beside.Select(side => cells.Vector2Grid(cells.Grid2Vector(grid) + side * cells.Info.GridSize));
            foreach (var other in beside) SpreadTo(other, GridTerrainType.Fire, source, toBareGround: false);
        });
        if (info.Duration > 0) UnlessChanged(grid, info.Duration, "the floor", () =>
        {
            if (info.LifeEndTerrainClassId > 0) SetCell(grid, info.LifeEndTerrainClassId, source);
            else Restore(grid, info);
        });
    }

    bool IsDeepWater(int grid) => cells.GetTerrain(grid) is { Info.Type: GridTerrainType.WaterDeep };

    /// <summary>Does something after some seconds, unless something else has come onto the cell by then.</summary>
    void UnlessChanged(int grid, float seconds, string what, Action todo)
    {
        var now = cells.GetTerrain(grid);
        match.Scheduler.After(seconds, what, () =>
        {
            if (cells.GetTerrain(grid) == now) todo();
        });
    }

    /// <summary>The cell is again as the map shows it; burnt oil comes back later.</summary>
    void Restore(int grid, GridTerrainInfo before)
    {
        var own = drawn.GetValueOrDefault(grid);
        var hasBurnt = before.Type == GridTerrainType.Fire && IsOil(own);
        if (own > 0 && !hasBurnt)
        {
            if (own != before.ClassId) SetCell(grid, own, null);
            return;
        }
        cells.ClearGrid(grid);
        match.PathFinder.Invalidate(isDeep: false);
        pendingChanges[grid] = 0;
        if (own > 0) UnlessChanged(grid, OilRestoreSeconds, "burnt oil", () => SetCell(grid, own, null));
    }

    static bool IsOil(int classId) => GridTerrainManager.Instance.GetGridTerrainInfo(classId)?.Type == GridTerrainType.Oil;
}
