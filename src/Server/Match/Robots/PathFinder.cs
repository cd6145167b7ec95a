using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Finds paths around obstacles for robots.</summary>
sealed class PathFinder
{
    /// <summary>Free space on both sides of a path.</summary>
    const float Clearance = 0.35f;

    static readonly (int X, int Z)[] neighbours = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly Game game;
    readonly GameMap map;
    readonly CollisionMap ground;

    // Cells are numbered row by row. A border that nobody enters surrounds the map.
    readonly int width;
    readonly bool[] walkable;
    readonly int[] nextCells, costs;
    readonly float[] distances;
    readonly PriorityQueue<int, float> openCells = new();

    /// <summary>Cells where toys come out of a molehill, by the cell where they enter it.</summary>
    readonly Dictionary<int, int> exits = [];

    /// <summary>The crates on the map, by cell.</summary>
    readonly Dictionary<int, GameEntity> crates = [];
    bool isWalkableCurrent;

    public PathFinder(Game game, CollisionMap ground)
    {
        (this.game, this.ground, map) = (game, ground, game.Info.Map!);
        width = map.Width + 2;
        walkable = new bool[width * (map.Depth + 2)];
        (nextCells, costs, distances) = (new int[walkable.Length], new int[walkable.Length], new float[walkable.Length]);
        game.OnNavMaskUpdated += () => isWalkableCurrent = false;
        ground.OnChanged += () => isWalkableCurrent = false;
    }

    /// <summary>Adds a molehill. Going through it counts as a normal step.</summary>
    public void AddPortal(PortalEntity portal) => exits[GetCell(portal.Pos)] = GetCell(portal.PortalInfo.TargetPos);

    /// <summary>Must be called when the terrain has changed.</summary>
    /// <param name="hasDeepWaterChanged">Whether deep water has frozen or melted.</param>
    public void Invalidate(bool hasDeepWaterChanged)
    {
        Array.Clear(costs);
        if (hasDeepWaterChanged) isWalkableCurrent = false;
    }

    /// <summary>Whether robots may walk to a position.</summary>
    public bool IsSafe(Vector3 pos) => IsWalkable(GetCell(pos));

    /// <summary>Returns the crate in the cell of a position, or null.</summary>
    public GameEntity? FindCrate(Vector3 pos) => IsSafe(pos) ? null : crates.GetValueOrDefault(GetCell(pos));

    public static Vector3 GetCellCentre(Vector3 pos) => new(GameMap.ToCell(pos.X), pos.Y, GameMap.ToCell(pos.Z));

    /// <summary>Returns a random position where a toy can stand.</summary>
    /// <param name="isAvoided">Returns true for positions that are unsuitable.</param>
    public Vector3 GetRandomPos(Func<Vector3, bool>? isAvoided = null)
    {
        for (var tries = 0; tries < 1000; tries++)
        {
            var cell = Host.Current.Random.Next(walkable.Length);
            if (IsWalkable(cell) && isAvoided?.Invoke(GetPosition(cell)) != true) return GetPosition(cell);
        }
        return Vector3.Zero;
    }

    /// <summary>Returns the corners of the best path, without its start. The list is empty if there is no path.</summary>
    /// <param name="isAvoided">Returns true for positions that the path should avoid, even by a long detour.</param>
    /// <param name="canBreakCrates">Whether the path may lead through crates, where a toy has to stop and break them.</param>
    public List<Vector3> FindPath(Vector3 from, Vector3 to, Func<Vector3, bool>? isAvoided = null, bool canBreakCrates = false)
    {
        const int AvoidedCost = 8, BreakCost = 12;
        var (start, goal) = (GetCell(from), GetCell(to));
        Array.Clear(nextCells);
        openCells.Clear();
        openCells.Enqueue(goal, 0);
        (nextCells[goal], distances[goal]) = (goal, 0);
        while (openCells.TryDequeue(out var cell, out var distance) && cell != start)
        {
            // Skip this entry if a shorter path to the cell has been found since it was added.
            if (distance > distances[cell]) continue;
            var cost = GetCost(cell) + (isAvoided?.Invoke(GetPosition(cell)) == true ? AvoidedCost : 0)
                + (crates.ContainsKey(cell) ? BreakCost : 0);
            foreach (var (x, z) in neighbours)
            {
                var neighbour = cell + x + z * width;
                if (neighbour < 0 || neighbour >= nextCells.Length) continue;
                var isOpen = IsWalkable(neighbour) || canBreakCrates && crates.ContainsKey(neighbour);
                if (neighbour != start && !isOpen) continue;
                var isDiagonal = x != 0 && z != 0;
                // Don't cut the corner of an obstacle.
                if (isDiagonal && !(IsWalkable(cell + x) && IsWalkable(cell + z * width))) continue;
                var newDistance = distance + cost * (isDiagonal ? 1.4f : 1);
                if (neighbour == start || !exits.ContainsKey(neighbour)) Relax(neighbour, newDistance);
                else
                    // A path can't cross a molehill, but it can continue from one where a toy comes out.
                    foreach (var (entrance, exit) in exits)
                        if (exit == neighbour && entrance != start) Relax(entrance, newDistance + 1);
            }

            void Relax(int neighbour, float newDistance)
            {
                if (nextCells[neighbour] != 0 && newDistance >= distances[neighbour]) return;
                (nextCells[neighbour], distances[neighbour]) = (cell, newDistance);
                openCells.Enqueue(neighbour, newDistance);
            }
        }
        // A robot that is already in an avoided area leaves it in a straight line.
        if (isAvoided?.Invoke(from) == true) isAvoided = null;
        return nextCells[start] == 0 ? [] : GetCorners(from, start, goal, isAvoided);
    }

    /// <summary>Converts the cells of a path to corners. Cells that can be passed in a straight line are left out.</summary>
    List<Vector3> GetCorners(Vector3 from, int start, int goal, Func<Vector3, bool>? isAvoided)
    {
        var corners = new List<Vector3>();
        for (var cell = start; cell != goal;)
        {
            cell = nextCells[cell];
            if (cell != goal && exits.TryGetValue(cell, out var exit))
            {
                // The path enters this molehill and continues from the other one.
                corners.Add(GetPosition(cell));
                from = GetPosition(exit);
                continue;
            }
            if (cell != goal && IsStraight(from, GetPosition(nextCells[cell]), isAvoided)) continue;
            from = GetPosition(cell);
            corners.Add(from);
        }
        return corners;
    }

    /// <summary>Whether a toy can walk from one position to another in a straight line, without entering an area that costs time.</summary>
    public bool IsStraight(Vector3 from, Vector3 to, Func<Vector3, bool>? isAvoided)
    {
        var offset = to - from;
        var sideOffset = Space.NormalizeOrZero(new Vector3(offset.Z, 0, -offset.X)) * Clearance;
        var steps = (int)(offset.Length() * 4) + 1;
        for (var i = 0; i <= steps; i++)
        {
            var point = from + offset * i / steps;
            var cell = GetCell(point);
            if (!IsWalkable(GetCell(point + sideOffset)) || !IsWalkable(GetCell(point - sideOffset)) || GetCost(cell) > 1) return false;
            if (exits.ContainsKey(cell) && cell != GetCell(from)) return false;
            if (isAvoided?.Invoke(point) == true) return false;
        }
        return true;
    }

    /// <summary>Returns the cost of walking over a cell. It is higher in water and fire, on slippery ground and next to holes.</summary>
    int GetCost(int cell) => costs[cell] > 0 ? costs[cell] : costs[cell] = ComputeCost(cell);

    int ComputeCost(int cell)
    {
        var terrain = GetTerrainType(cell);
        if (terrain is GridTerrainType.Fire or GridTerrainType.GrassFire) return 12;
        // A toy that is still on the ice when it melts has to swim.
        if (terrain == GridTerrainType.Ice && WillMelt(cell)) return 8;
        var isSlippery = terrain is GridTerrainType.Oil or GridTerrainType.Ice;
        foreach (var (x, z) in neighbours)
            if (GetTerrainType(cell + x + z * width) == GridTerrainType.Fall) return isSlippery ? 6 : 3;
        return isSlippery || terrain == GridTerrainType.Water ? 2 : 1;
    }

    bool WillMelt(int cell) =>
        game.GridTerrain!.GetTerrain(game.GridTerrain.Vector2Grid(GetPosition(cell))) is { Info.LifeEndTerrainClassId: > 0 };

    GridTerrainType GetTerrainType(int cell) => game.GridTerrain?.GetTerrainType(GetPosition(cell)) ?? GridTerrainType.None;

    bool IsWalkable(int cell)
    {
        if (!isWalkableCurrent)
        {
            for (var i = 0; i < walkable.Length; i++)
                walkable[i] = ground.IsWalkable(GetPosition(i), game.NavMask)
                    && GetTerrainType(i) is not (GridTerrainType.Fall or GridTerrainType.WaterDeep);
            crates.Clear();
            foreach (var entity in game.EntityDict.Values)
                if (entity.Info.ClassId == ClassIds.WoodenBox) crates[GetCell(entity.Pos)] = entity;
            isWalkableCurrent = true;
        }
        return walkable[cell];
    }

    int GetCell(Vector3 pos)
    {
        var column = Math.Clamp(GameMap.ToCell(pos.X) - map.MinX + 1, 0, width - 1);
        var row = Math.Clamp(GameMap.ToCell(pos.Z) - map.MinZ + 1, 0, map.Depth + 1);
        return column + row * width;
    }

    Vector3 GetPosition(int cell) => new(cell % width - 1 + map.MinX, game.Info.GroundHeight, cell / width - 1 + map.MinZ);
}
