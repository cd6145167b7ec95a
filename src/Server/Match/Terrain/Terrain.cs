using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Manages what covers the cells of the floor, such as grass, water, oil or fire. <see cref="TerrainEffects"/> handles the toys that stand
/// in it.
/// </summary>
/// <remarks>
/// All changes go through <see cref="Spread"/>. Temporary terrain ends with a scheduled event, which first checks that the cell hasn't
/// changed since.
/// </remarks>
sealed class Terrain
{
    /// <summary>
    /// Seconds until the map's own oil returns after it has burnt. If it returned immediately, fire and water in one pool would never stop.
    /// </summary>
    const float OilRestoreSeconds = 20;

    /// <summary>Number of cells around deep water or a hole in which to look for solid ground.</summary>
    const int SearchRadius = 8;

    /// <summary>Offsets from the middle of a toy. The toy falls if there is a hole below all of these points.</summary>
    static readonly Vector3[] holeProbes = [new(-0.15f, 0, -0.15f), new(0.15f, 0, -0.15f), new(-0.15f, 0, 0.15f), new(0.15f, 0, 0.15f)];

    readonly Match match;
    readonly GameGridTerrain cells;

    /// <summary>Terrain classes of the map itself, by cell.</summary>
    readonly Dictionary<int, int> mapClasses;

    readonly Dictionary<int, GameEntity?> sources = [];

    /// <summary>Changes that haven't been sent yet: the new classes by cell, 0 for bare ground.</summary>
    readonly Dictionary<int, int> pendingChanges = [];

    public Terrain(Match match)
    {
        (this.match, cells) = (match, match.Game.GridTerrain ?? new GameGridTerrain { Info = new() });
        mapClasses = cells.Info.GridTerrainPoses.Zip(cells.Info.GridTerrainIds).ToDictionary(cell => cell.First, cell => cell.Second);
        cells.AddGrid(mapClasses);
        cells.Apply();
    }

    /// <summary>The current classes of all cells that aren't bare ground.</summary>
    public IEnumerable<KeyValuePair<int, int>> Cells =>
        cells.GridTerrainDict.Select(cell => KeyValuePair.Create(cell.Key, cell.Value.Info.ClassId));

    /// <summary>Centres of all cells in which toys can hide now.</summary>
    public IEnumerable<Vector3> GrassPositions =>
        cells.GridTerrainDict.Values.OfType<GridTerrainGrassEntity>().Select(cell => cells.Grid2Vector(cell.Grid));

    public GridTerrainEntity? GetCell(Vector3 pos) => cells.GetTerrain(cells.Vector2Grid(pos));

    /// <summary>Whether things that land at a position are lost, because there is a hole or deep water.</summary>
    public bool IsDeep(Vector3 pos) => cells.GetTerrainType(pos) is GridTerrainType.Fall or GridTerrainType.WaterDeep;

    /// <summary>Whether a toy at a position has nothing but a hole below its middle. The hole may extend over several cells.</summary>
    public bool IsOverHole(Vector3 pos)
    {
        foreach (var point in holeProbes)
            if (cells.GetTerrainType(pos + point) != GridTerrainType.Fall) return false;
        return true;
    }

    /// <summary>Returns the nearest position where something can lie.</summary>
    /// <param name="isPreferred">Returns whether a position is preferred to nearer ones.</param>
    public Vector3 FindNearestGround(Vector3 pos, Func<Vector3, bool>? isPreferred = null)
    {
        var ground = match.Movement.Ground;
        if (!IsDeep(pos) && ground.IsWalkable(pos, match.Game.NavMask)) return pos;
        var centre = cells.Vector2GridPos(pos) with { Y = pos.Y };
        var candidates = (from x in Enumerable.Range(-SearchRadius, 2 * SearchRadius + 1)
                          from z in Enumerable.Range(-SearchRadius, 2 * SearchRadius + 1)
                          let candidate = centre + new Vector3(x, 0, z) * cells.Info.GridSize
                          where !IsDeep(candidate) && ground.IsWalkable(candidate, match.Game.NavMask)
                          orderby Vector3.Distance(candidate, pos)
                          select candidate).ToList();
        var nearest = candidates.FirstOrDefault(ground.FindNearestWalkable(pos, match.Game.NavMask));
        return isPreferred == null ? nearest : candidates.FirstOrDefault(isPreferred, nearest);
    }

    /// <summary>Returns the entity that has covered a cell; null if the map did.</summary>
    public GameEntity? GetSource(GridTerrainEntity cell) => sources.GetValueOrDefault(cell.Grid);

    /// <summary>Spreads fire, water, ice or oil around a position.</summary>
    /// <param name="toBareGround">Whether it also covers bare ground.</param>
    public void Spread(Vector3 pos, float radius, GridTerrainType type, GameEntity? source, bool toBareGround)
    {
        var size = cells.Info.GridSize;
        var centre = cells.Vector2GridPos(pos);
        var radiusInCells = (int)MathF.Ceiling(radius / size);
        for (var z = -radiusInCells; z <= radiusInCells; z++)
            for (var x = -radiusInCells; x <= radiusInCells; x++)
            {
                var cellPos = centre + new Vector3(x, 0, z) * size;
                var isInside = cellPos == centre || Vector3.Distance(cellPos, pos with { Y = 0 }) <= radius;
                if (isInside) SpreadTo(cells.Vector2Grid(cellPos), type, source, toBareGround);
            }
    }

    /// <summary>Sends the changes of this step to the clients.</summary>
    public void BroadcastChanges()
    {
        foreach (var changed in pendingChanges.Where(cell => cell.Value > 0).Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
            match.Broadcast(MsgType.GAME_GRID_TERRAIN_UPDATED, new GameGridTerrainUpdatedMsg { UpdatedDict = changed.ToDictionary() });
        var bare = pendingChanges.Where(cell => cell.Value == 0).Select(cell => cell.Key);
        foreach (var cleared in bare.Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
            match.Broadcast(MsgType.GAME_GRID_TERRAIN_CLEAR_LIST, new GameGridTerrainClearListMsg { ClearList = [.. cleared] });
        pendingChanges.Clear();
    }

    void SpreadTo(int grid, GridTerrainType type, GameEntity? source, bool toBareGround)
    {
        if (cells.GetTerrain(grid) is not { Info: var current })
        {
            var newClass = toBareGround && IsFloor(grid) ? cells.Info.GridTerrainTypeDict.GetValueOrDefault(type) : 0;
            if (newClass > 0) SetCell(grid, newClass, source);
            return;
        }
        var newType = GridTerrainManager.Instance.GetGridTerrainType(current.Type, type);
        if (newType == GridTerrainType.None) Restore(grid, current);
        else if (newType != current.Type)
        {
            var changed = current.GetChangedClassId(newType);
            if (changed > 0) SetCell(grid, changed, source);
        }
        // Spilling the same thing again restarts its time.
        else if (newType == type && IsSpilt(current)) SetCell(grid, current.ClassId, source);
    }

    static bool IsSpilt(GridTerrainInfo info) => info is { Duration: > 0, Type: GridTerrainType.Oil or GridTerrainType.Water };

    bool IsFloor(int grid) => match.Game.Info.Map!.TileAt(cells.Grid2Vector(grid)) is { Shape: not MapShape.Box };

    void SetCell(int grid, int classId, GameEntity? source)
    {
        var wasDeep = IsDeepWater(grid);
        cells.UpdateGrid(grid, classId);
        match.PathFinder.Invalidate(hasDeepWaterChanged: wasDeep != IsDeepWater(grid));
        (pendingChanges[grid], sources[grid]) = (classId, source);
        if (cells.GetTerrain(grid) is not { Info: var info }) return;
        if (info is GridTerrainFireInfo { Interval: > 0 } fire) ScheduleUnlessChanged(grid, fire.Interval, "spread of a fire", () =>
        {
            var neighbours = GameGridTerrain.Beside.Select(side => cells.Vector2Grid(cells.Grid2Vector(grid) + side * cells.Info.GridSize));
            foreach (var neighbour in neighbours) SpreadTo(neighbour, GridTerrainType.Fire, source, toBareGround: false);
        });
        if (info.Duration > 0) ScheduleUnlessChanged(grid, info.Duration, "end of temporary terrain", () =>
        {
            if (info.LifeEndTerrainClassId > 0) SetCell(grid, info.LifeEndTerrainClassId, source);
            else Restore(grid, info);
        });
    }

    bool IsDeepWater(int grid) => cells.GetTerrain(grid) is { Info.Type: GridTerrainType.WaterDeep };

    /// <summary>Does something after a delay, unless the cell has changed by then.</summary>
    void ScheduleUnlessChanged(int grid, float seconds, string name, Action action)
    {
        var current = cells.GetTerrain(grid);
        match.Scheduler.After(seconds, name, () =>
        {
            if (cells.GetTerrain(grid) == current) action();
        });
    }

    /// <summary>Gives a cell the terrain of the map again. Oil that has burnt comes back later.</summary>
    void Restore(int grid, GridTerrainInfo before)
    {
        var mapClass = mapClasses.GetValueOrDefault(grid);
        var hasBurnt = before.Type == GridTerrainType.Fire && IsOil(mapClass);
        if (mapClass > 0 && !hasBurnt)
        {
            if (mapClass != before.ClassId) SetCell(grid, mapClass, null);
            return;
        }
        cells.ClearGrid(grid);
        match.PathFinder.Invalidate(hasDeepWaterChanged: false);
        pendingChanges[grid] = 0;
        if (mapClass > 0) ScheduleUnlessChanged(grid, OilRestoreSeconds, "return of burnt oil", () => SetCell(grid, mapClass, null));
    }

    static bool IsOil(int classId) => GridTerrainManager.Instance.GetGridTerrainInfo(classId)?.Type == GridTerrainType.Oil;
}
