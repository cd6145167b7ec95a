using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Finds robots a way round all that stands in it.</summary>
sealed class PathFinder
{
    /// <summary>A way has so much room on both sides.</summary>
    const float Room = 0.35f;

    static readonly (int X, int Z)[] neighbours = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly Game game;
    readonly GameMap map;
    readonly CollisionMap ground;

    // Cells by their numbers, row by row, with a border that nobody enters.
    readonly int width;
    readonly bool[] free;
    readonly int[] next, costs;
    readonly float[] length;
    readonly PriorityQueue<int, float> open = new();

    /// <summary>The cells of molehills, and those where one comes out.</summary>
    readonly Dictionary<int, int> exits = [];
    bool isKnown;

    public PathFinder(Game game, CollisionMap ground)
    {
        (this.game, this.ground, map) = (game, ground, game.Info.Map!);
        width = map.Width + 2;
        free = new bool[width * (map.Depth + 2)];
        (next, costs, length) = (new int[free.Length], new int[free.Length], new float[free.Length]);
        game.OnNavMaskUpdated += () => isKnown = false;
        ground.OnChanged += () => isKnown = false;
    }

    /// <summary>Learns of a molehill. It is a step like any other.</summary>
    public void AddPortal(PortalEntity hole) => exits[Cell(hole.Pos)] = Cell(hole.PortalInfo.TargetPos);

    /// <summary>Something else lies on the floor.</summary>
    /// <param name="isDeep">Deep water has frozen, or melted.</param>
    public void Invalidate(bool isDeep)
    {
        Array.Clear(costs);
        if (isDeep) isKnown = false;
    }

    /// <summary>Whether a robot may go there by itself.</summary>
    public bool IsSafe(Vector3 place) => IsWalkable(Cell(place));

    public static Vector3 Middle(Vector3 place) => new(GameMap.ToCell(place.X), place.Y, GameMap.ToCell(place.Z));

    /// <summary>A random place where one can stand.</summary>
    /// <param name="isShunned">Whether it won't do.</param>
    public Vector3 RandomPos(Func<Vector3, bool>? isShunned = null)
    {
        for (var tries = 0; tries < 1000; tries++)
        {
            var cell = Host.Current.Random.Next(free.Length);
            if (IsWalkable(cell) && isShunned?.Invoke(Place(cell)) != true) return Place(cell);
        }
        return Vector3.Zero;
    }

    /// <summary>The corners of a way, without its start; none when there is no way.</summary>
    /// <param name="isShunned">Where a long way round is better.</param>
    public List<Vector3> FindPath(Vector3 from, Vector3 to, Func<Vector3, bool>? isShunned = null)
    {
        const int Shunned = 8;
        var (start, goal) = (Cell(from), Cell(to));
        Array.Clear(next);
        open.Clear();
        open.Enqueue(goal, 0);
        (next[goal], length[goal]) = (goal, 0);
        while (open.TryDequeue(out var cell, out var far) && cell != start)
        {
            // A shorter way to it has been found since.
            if (far > length[cell]) continue;
            var cost = CostOf(cell) + (isShunned?.Invoke(Place(cell)) == true ? Shunned : 0);
            foreach (var (x, z) in neighbours)
            {
                var other = cell + x + z * width;
                if (other < 0 || other >= next.Length) continue;
                if (other != start && !IsWalkable(other)) continue;
                var isSlant = x != 0 && z != 0;
                // Not across the corner of something.
                if (isSlant && !(IsWalkable(cell + x) && IsWalkable(cell + z * width))) continue;
                var way = far + cost * (isSlant ? 1.4f : 1);
                if (other == start || !exits.ContainsKey(other)) Relax(other, way);
                else
                    // Nobody walks over a molehill, but whoever comes out of it goes on from there.
                    foreach (var (hole, exit) in exits)
                        if (exit == other && hole != start) Relax(hole, way + 1);
            }

            void Relax(int other, float way)
            {
                if (next[other] != 0 && way >= length[other]) return;
                (next[other], length[other]) = (cell, way);
                open.Enqueue(other, way);
            }
        }
        // Whoever is there already leaves it in a straight line.
        if (isShunned?.Invoke(from) == true) isShunned = null;
        return next[start] == 0 ? [] : Corners(from, start, goal, isShunned);
    }

    /// <summary>Follows the way that was found, and leaves out the cells that one can pass in a straight line.</summary>
    List<Vector3> Corners(Vector3 from, int start, int goal, Func<Vector3, bool>? isShunned)
    {
        var corners = new List<Vector3>();
        for (var cell = start; cell != goal;)
        {
            cell = next[cell];
            if (cell != goal && exits.TryGetValue(cell, out var exit))
            {
                // Into the molehill, and on from the other one.
                corners.Add(Place(cell));
                from = Place(exit);
                continue;
            }
            if (cell != goal && IsStraight(from, Place(next[cell]), isShunned)) continue;
            from = Place(cell);
            corners.Add(from);
        }
        return corners;
    }

    bool IsStraight(Vector3 from, Vector3 to, Func<Vector3, bool>? isShunned)
    {
        var way = to - from;
        var aside = Space.Normal(new Vector3(way.Z, 0, -way.X)) * Room;
        var steps = (int)(way.Length() * 4) + 1;
        for (var i = 0; i <= steps; i++)
        {
            var at = from + way * i / steps;
            var cell = Cell(at);
            if (!IsWalkable(Cell(at + aside)) || !IsWalkable(Cell(at - aside)) || CostOf(cell) > 1) return false;
            if (exits.ContainsKey(cell) && cell != Cell(from)) return false;
            if (isShunned?.Invoke(at) == true) return false;
        }
        return true;
    }

    /// <summary>How little somebody likes to go there: through water or fire, or past a hole on ice.</summary>
    int CostOf(int cell) => costs[cell] > 0 ? costs[cell] : costs[cell] = Estimate(cell);

    int Estimate(int cell)
    {
        var ground = TypeAt(cell);
        if (ground is GridTerrainType.Fire or GridTerrainType.GrassFire) return 12;
        // Whoever is still there when it melts has to swim.
        if (ground == GridTerrainType.Ice && Melts(cell)) return 8;
        var isSlippery = ground is GridTerrainType.Oil or GridTerrainType.Ice;
        foreach (var (x, z) in neighbours)
            if (TypeAt(cell + x + z * width) == GridTerrainType.Fall) return isSlippery ? 6 : 3;
        return isSlippery || ground == GridTerrainType.Water ? 2 : 1;
    }

    bool Melts(int cell) =>
        game.GridTerrain!.GetTerrain(game.GridTerrain.Vector2Grid(Place(cell))) is { Info.LifeEndTerrainClassId: > 0 };

    GridTerrainType TypeAt(int cell) => game.GridTerrain?.GetTerrainType(Place(cell)) ?? GridTerrainType.None;

    bool IsWalkable(int cell)
    {
        if (!isKnown)
        {
            for (var i = 0; i < free.Length; i++)
                free[i] = ground.IsWalkable(Place(i), game.NavMask) && TypeAt(i) is not (GridTerrainType.Fall or GridTerrainType.WaterDeep);
            isKnown = true;
        }
        return free[cell];
    }

    int Cell(Vector3 place)
    {
        var column = Math.Clamp(GameMap.ToCell(place.X) - map.MinX + 1, 0, width - 1);
        var row = Math.Clamp(GameMap.ToCell(place.Z) - map.MinZ + 1, 0, map.Depth + 1);
        return column + row * width;
    }

    Vector3 Place(int cell) => new(cell % width - 1 + map.MinX, game.Info.GroundHeight, cell / width - 1 + map.MinZ);
}
