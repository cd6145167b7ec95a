using System.Numerics;

namespace Common;

/// <summary>
/// The walls, obstacles and closed areas of a match, which limit where characters can move. Server and client both use it.
/// </summary>
public sealed class CollisionMap
{
    /// <summary>The distance kept from obstacles after touching them, so that characters don't stick to them.</summary>
    const float ContactGap = 0.0005f;

    /// <param name="Id">The entity that it belongs to; 0 for walls.</param>
    readonly record struct Solid(float X, float Z, float HalfX, float HalfZ, float Radius, int Id = 0);

    readonly GameMap map;
    readonly Solid[]?[,] solidsByCell;

    public CollisionMap(GameMap map)
    {
        this.map = map;
        solidsByCell = new Solid[]?[map.Width + 2, map.Depth + 2];
        foreach (var wall in map.Walls) Add(wall.PhyInfo, wall.Pos, 0);
    }

    /// <summary>Raised when an obstacle was added or removed.</summary>
    public event Action? OnChanged;

    /// <summary>Adds a fixture as an obstacle. Entities of other types aren't obstacles.</summary>
    public void Add(GameEntity entity)
    {
        if (entity.Info is not FixtureInfo fixture) return;
        Remove(entity);
        Add(fixture.PhyRtBodyInfo, entity.Pos, entity.Id);
        OnChanged?.Invoke();
    }

    /// <summary>Removes an entity from the obstacles.</summary>
    public void Remove(GameEntity entity)
    {
        if (entity.Info is not FixtureInfo) return;
        for (var x = 0; x < solidsByCell.GetLength(0); x++)
            for (var z = 0; z < solidsByCell.GetLength(1); z++)
                solidsByCell[x, z] = solidsByCell[x, z]?.Where(solid => solid.Id != entity.Id).ToArray();
        OnChanged?.Invoke();
    }

    void Add(PhyInfo? shape, Vector3 position, int id)
    {
        Solid? known = shape switch
        {
            PhyCircleInfo circle => new Solid(position.X, position.Z, 0, 0, circle.Radius, id),
            PhyRectInfo box => new Solid(position.X, position.Z, box.Hx, box.Hy, 0, id),
            _ => null,
        };
        if (known is not { } solid) return;
        // Each cell lists all obstacles in and near it, so that a moving character only has to check its own cell.
        var (reachX, reachZ) = (solid.HalfX + solid.Radius + 1.5f, solid.HalfZ + solid.Radius + 1.5f);
        for (var x = ToColumn(solid.X - reachX); x <= ToColumn(solid.X + reachX); x++)
            for (var z = ToRow(solid.Z - reachZ); z <= ToRow(solid.Z + reachZ); z++)
                solidsByCell[x, z] = [.. solidsByCell[x, z] ?? [], solid];
    }

    int ToColumn(float x) => Math.Clamp(GameMap.ToCell(x) - map.MinX + 1, 0, solidsByCell.GetLength(0) - 1);
    int ToRow(float z) => Math.Clamp(GameMap.ToCell(z) - map.MinZ + 1, 0, solidsByCell.GetLength(1) - 1);

    /// <summary>
    /// Returns the position that a character reaches when it tries to move. It slides along walls and around other characters, and never
    /// passes through a wall.
    /// </summary>
    /// <param name="closed">The closed areas, one bit each.</param>
    /// <param name="bodies">
    /// Other characters in the way: x, z and radius. If the character already overlaps one, it isn't pushed out, but gets no deeper.
    /// </param>
    public Vector3 Move(Vector3 from, Vector3 movement, float radius, uint closed, ReadOnlySpan<Vector3> bodies = default)
    {
        Span<Vector3> softBodies = stackalloc Vector3[bodies.Length];
        for (var i = 0; i < bodies.Length; i++)
        {
            var distance = Vector2.Distance(new(bodies[i].X, bodies[i].Y), new(from.X, from.Z));
            softBodies[i] = bodies[i] with { Z = MathF.Min(bodies[i].Z, distance - radius) };
        }
        var steps = Math.Clamp((int)MathF.Ceiling(movement.Length() / (radius * 0.8f)), 1, 256);
        var position = from;
        for (var i = 0; i < steps; i++)
        {
            var before = position;
            position += movement / steps;
            foreach (var body in softBodies) Sidestep(ref position, movement / steps, body, radius);
            var hasRoom = PushFree(ref position, radius, closed, softBodies);
            if (!hasRoom && ShouldStay(before, position, radius, closed, softBodies)) position = before;
        }
        return position;
    }

    /// <summary>Whether a character that has no room at its new position stays at the old one.</summary>
    bool ShouldStay(Vector3 before, Vector3 now, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        if (Fits(before, bodies)) return true;
        // Others may stand so close that touching them is unavoidable, but they must not push a character into a wall.
        if (Fits(before, []) && !Fits(now, [])) return true;
        return IsWalkable(before, closed) && !IsWalkable(now, closed);

        bool Fits(Vector3 position, ReadOnlySpan<Vector3> others) => !PushOut(ref position, radius, closed, others);
    }

    /// <summary>
    /// Returns the nearest position where a character touches neither walls nor others. If there is none nearby, returns the nearest
    /// walkable position.
    /// </summary>
    /// <param name="bodies">The other characters: x, z and radius.</param>
    public Vector3 FindFreePosition(Vector3 place, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        const int Directions = 16, Rings = 8;
        const float RingSpacing = 0.25f;
        var position = IsWalkable(place, closed) ? place : FindNearestWalkable(place, closed);
        var start = position;
        var hasRoom = PushFree(ref position, radius, closed, bodies);
        if (hasRoom && IsWalkable(position, closed)) return position;
        // Pushing can fail between several obstacles. In this case, search in growing circles.
        for (var i = Directions; i < Directions * (Rings + 1); i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Directions);
            position = start + new Vector3(sin, 0, cos) * (i / Directions * RingSpacing);
            if (IsWalkable(position, closed) && !PushOut(ref position, radius, closed, bodies)) return position;
        }
        return start;
    }

    /// <summary>
    /// Lets a character that runs straight into another one slide past it. It passes on its own right, unless it is clearly heading left.
    /// So two characters that run at each other avoid each other as people do, and players who see them at slightly different positions
    /// still see them pass on the same side.
    /// </summary>
    static void Sidestep(ref Vector3 position, Vector3 step, Vector3 body, float radius)
    {
        const float MinSideFraction = 0.6f, LeftThreshold = -0.3f;
        var to = new Vector3(body.X - position.X, 0, body.Y - position.Z);
        var distance = to.Length();
        if (distance >= radius + body.Z || distance < 0.00001f || Vector3.Dot(to, step) <= 0) return;
        var right = new Vector3(to.Z, 0, -to.X) / distance;
        var sideStep = Vector3.Dot(step, right);
        var minSideStep = MinSideFraction * step.Length();
        var isHeadingLeft = sideStep < LeftThreshold * step.Length();
        if (MathF.Abs(sideStep) < minSideStep) position += right * ((isHeadingLeft ? -minSideStep : minSideStep) - sideStep);
    }

    /// <summary>
    /// Pushes a character out of everything that it touches. This can take several steps, because in a corner one wall pushes it into the
    /// other.
    /// </summary>
    /// <returns>Whether there is enough room.</returns>
    bool PushFree(ref Vector3 position, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        for (var pushes = 0; pushes < 4; pushes++)
            if (!PushOut(ref position, radius, closed, bodies)) return true;
        return false;
    }

    /// <returns>Whether the character touched anything.</returns>
    bool PushOut(ref Vector3 position, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        var pushed = false;
        foreach (var solid in solidsByCell[ToColumn(position.X), ToRow(position.Z)] ?? []) pushed |= PushFrom(ref position, solid, radius);
        if (closed != 0)
        {
            var (x, z) = (GameMap.ToCell(position.X), GameMap.ToCell(position.Z));
            for (var i = x - 1; i <= x + 1; i++)
                for (var j = z - 1; j <= z + 1; j++)
                    if (IsClosed(i, j, closed)) pushed |= PushFrom(ref position, new(i, j, 0.5f, 0.5f, 0), radius);
        }
        foreach (var body in bodies) pushed |= PushFrom(ref position, new(body.X, body.Y, 0, 0, body.Z), radius);
        return pushed;
    }

    static bool PushFrom(ref Vector3 position, in Solid solid, float radius)
    {
        var (dx, dz) = (position.X - solid.X, position.Z - solid.Z);
        var outX = dx - Math.Clamp(dx, -solid.HalfX, solid.HalfX);
        var outZ = dz - Math.Clamp(dz, -solid.HalfZ, solid.HalfZ);
        var reach = radius + solid.Radius;
        var distance = MathF.Sqrt(outX * outX + outZ * outZ);
        if (distance >= reach) return false;
        if (distance > 0.00001f)
        {
            var push = (reach - distance + ContactGap) / distance;
            position += new Vector3(outX * push, 0, outZ * push);
            return true;
        }
        // The centre is inside the obstacle, so leave by the nearest side.
        var (depthX, depthZ) = (solid.HalfX - MathF.Abs(dx), solid.HalfZ - MathF.Abs(dz));
        if (depthX <= depthZ) position.X = solid.X + (dx < 0 ? -1 : 1) * (solid.HalfX + reach + ContactGap);
        else position.Z = solid.Z + (dz < 0 ? -1 : 1) * (solid.HalfZ + reach + ContactGap);
        return true;
    }

    bool IsClosed(int x, int z, uint closed)
    {
        var area = map.GetNavArea(x, z);
        return area is >= 0 and < 32 && (closed >> area & 1) != 0;
    }

    /// <summary>Whether a point is on the floor and not inside an obstacle or a closed area.</summary>
    /// <param name="except">The id of an entity to ignore; 0 for none.</param>
    public bool IsWalkable(Vector3 place, uint closed, int except = 0) =>
        map.TileAt(place) != null && !IsClosed(GameMap.ToCell(place.X), GameMap.ToCell(place.Z), closed) && !IsSolid(place, except);

    bool IsSolid(Vector3 place, int except)
    {
        foreach (var solid in solidsByCell[ToColumn(place.X), ToRow(place.Z)] ?? [])
        {
            if (except != 0 && solid.Id == except) continue;
            var (dx, dz) = (MathF.Abs(place.X - solid.X), MathF.Abs(place.Z - solid.Z));
            var isInside = solid.Radius > 0 ? dx * dx + dz * dz < solid.Radius * solid.Radius : dx < solid.HalfX && dz < solid.HalfZ;
            if (isInside) return true;
        }
        return false;
    }

    /// <summary>Returns the nearest walkable position, which is the given one if it is walkable itself.</summary>
    public Vector3 FindNearestWalkable(Vector3 to, uint closed)
    {
        if (IsWalkable(to, closed)) return to;
        var (best, nearest) = (to, float.MaxValue);
        for (var x = map.MinX; x < map.MinX + map.Width; x++)
            for (var z = map.MinZ; z < map.MinZ + map.Depth; z++)
            {
                if (!IsWalkable(new Vector3(x, 0, z), closed)) continue;
                var place = new Vector3(Math.Clamp(to.X, x - 0.49f, x + 0.49f), to.Y, Math.Clamp(to.Z, z - 0.49f, z + 0.49f));
                // An obstacle may cover this part of the cell, but not the centre.
                if (!IsWalkable(place, closed)) place = new Vector3(x, to.Y, z);
                var distance = (place - to).LengthSquared();
                if (distance < nearest) (best, nearest) = (place, distance);
            }
        return best;
    }

    /// <summary>Returns the distance to the first obstacle in a direction, or null if there is none within the length.</summary>
    /// <param name="except">The id of an entity to ignore; 0 for none.</param>
    public float? Raycast(Vector3 from, Vector3 direction, float length, uint closed, int except = 0)
    {
        const float Step = 0.05f;
        // Stop at the end of the map.
        length = MathF.Min(length, map.Width + map.Depth);
        for (var distance = 0f; distance <= length; distance += Step)
            if (!IsWalkable(from + direction * distance, closed, except)) return distance;
        return null;
    }
}
