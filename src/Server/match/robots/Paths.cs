using System.Numerics;
using Common;

namespace Server;

/// <summary>Finds robots a way round walls, crates, deep water and holes.</summary>
sealed class Paths(Game game, WalkGround ground)
{
    const int DeepWater = 8, Hole = 9;

    static readonly (int X, int Z)[] beside = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    readonly GameMap map = game.Info.Map!;

    /// <summary>A random place where one can stand.</summary>
    public Vector3 AnyPlace()
    {
        var random = Host.Current.Random;
        for (var tries = 0; tries < 100; tries++)
        {
            var (x, z) = (map.MinX + random.Next(map.Width), map.MinZ + random.Next(map.Depth));
            if (IsFree(x, z)) return new Vector3(x, game.Info.GroundHeight, z);
        }
        return Vector3.Zero;
    }

    /// <summary>The corners of a way, without its start; none when there is no way.</summary>
    public List<Vector3> Find(Vector3 from, Vector3 to)
    {
        var (start, goal) = (Cell(from), Cell(to));
        var cameFrom = new Dictionary<(int X, int Z), (int X, int Z)> { [goal] = goal };
        var open = new Queue<(int X, int Z)>([goal]);
        while (open.TryDequeue(out var cell) && cell != start)
            foreach (var (dx, dz) in beside)
            {
                var next = (X: cell.X + dx, Z: cell.Z + dz);
                if (next != start && !IsFree(next.X, next.Z) || !IsFree(cell.X + dx, cell.Z) && dz != 0 || !IsFree(cell.X, cell.Z + dz) && dx != 0) continue;
                if (cameFrom.TryAdd(next, cell)) open.Enqueue(next);
            }
        if (!cameFrom.ContainsKey(start)) return [];

        var way = new List<Vector3>();
        for (var cell = start; cell != goal; cell = cameFrom[cell]) way.Add(Place(cameFrom[cell]));
        return Straighten(from, way);
    }

    /// <summary>Leaves out the corners that one needn't walk round.</summary>
    List<Vector3> Straighten(Vector3 from, List<Vector3> way)
    {
        var corners = new List<Vector3>();
        for (var i = 0; i < way.Count; i++)
        {
            if (i + 1 < way.Count && IsStraight(from, way[i + 1])) continue;
            corners.Add(way[i]);
            from = way[i];
        }
        return corners;
    }

    /// <summary>Whether the line between two places has room on both sides.</summary>
    bool IsStraight(Vector3 from, Vector3 to)
    {
        const float Room = 0.35f;
        var way = to - from;
        var aside = Base.Space.Normal(new Vector3(way.Z, 0, -way.X)) * Room;
        var steps = (int)(way.Length() * 4) + 1;
        for (var i = 0; i <= steps; i++)
        {
            var at = from + way * i / steps;
            if (!IsFree(at + aside) || !IsFree(at - aside)) return false;
        }
        return true;
    }

    bool IsFree(Vector3 place) => IsFree(GameMap.Cell(place.X), GameMap.Cell(place.Z));

    bool IsFree(int x, int z) => map[x, z] is { Terrain: not (DeepWater or Hole) } && ground.IsOn(new Vector3(x, 0, z), game.NavMask);

    Vector3 Place((int X, int Z) cell) => new(cell.X, game.Info.GroundHeight, cell.Z);

    static (int X, int Z) Cell(Vector3 place) => (GameMap.Cell(place.X), GameMap.Cell(place.Z));
}
