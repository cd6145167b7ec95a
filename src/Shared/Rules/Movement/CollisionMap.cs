using System.Numerics;

namespace Common;

/// <summary>
/// Where one can walk in a match: between the walls of its map, round what stands there, and within the areas that are open. Server and
/// client move everybody by it.
/// </summary>
public sealed class CollisionMap
{
    /// <summary>Somebody is kept this far from what he touches, so that he doesn't stick to it.</summary>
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

    /// <summary>Raised when something has come to stand in the way, or has gone.</summary>
    public event Action? OnChanged;

    /// <summary>Puts a fixture in everybody's way. Other entities are in nobody's.</summary>
    public void Add(GameEntity entity)
    {
        if (entity.Info is not FixtureInfo fixture) return;
        Remove(entity);
        Add(fixture.PhyRtBodyInfo, entity.Pos, entity.Id);
        OnChanged?.Invoke();
    }

    /// <summary>Takes an entity out of the way.</summary>
    public void Remove(GameEntity entity)
    {
        if (entity.Info is not FixtureInfo) return;
        for (var x = 0; x < solidsByCell.GetLength(0); x++)
            for (var z = 0; z < solidsByCell.GetLength(1); z++)
                solidsByCell[x, z] = solidsByCell[x, z]?.Where(solid => solid.Id != entity.Id).ToArray();
        OnChanged?.Invoke();
    }

    void Add(PhyInfo? shape, Vector3 place, int id)
    {
        Solid? known = shape switch
        {
            PhyCircleInfo circle => new Solid(place.X, place.Z, 0, 0, circle.Radius, id),
            PhyRectInfo box => new Solid(place.X, place.Z, box.Hx, box.Hy, 0, id),
            _ => null,
        };
        if (known is not { } solid) return;
        // Each cell knows what stands on it and beside it, so that a walker asks only his own.
        var (reachX, reachZ) = (solid.HalfX + solid.Radius + 1.5f, solid.HalfZ + solid.Radius + 1.5f);
        for (var x = Column(solid.X - reachX); x <= Column(solid.X + reachX); x++)
            for (var z = Row(solid.Z - reachZ); z <= Row(solid.Z + reachZ); z++)
                solidsByCell[x, z] = [.. solidsByCell[x, z] ?? [], solid];
    }

    int Column(float x) => Math.Clamp(GameMap.ToCell(x) - map.MinX + 1, 0, solidsByCell.GetLength(0) - 1);
    int Row(float z) => Math.Clamp(GameMap.ToCell(z) - map.MinZ + 1, 0, solidsByCell.GetLength(1) - 1);

    /// <summary>Where somebody comes to who goes a way: he slides along walls and round others, and never passes through a wall.</summary>
    /// <param name="closed">The closed areas, one bit each.</param>
    /// <param name="bodies">
    /// Others who stand in the way: x, z and the radius. Who is in them already isn't thrown out, but gets no deeper.
    /// </param>
    public Vector3 Move(Vector3 from, Vector3 way, float radius, uint closed, ReadOnlySpan<Vector3> bodies = default)
    {
        Span<Vector3> soft = stackalloc Vector3[bodies.Length];
        for (var i = 0; i < bodies.Length; i++)
        {
            var distance = Vector2.Distance(new(bodies[i].X, bodies[i].Y), new(from.X, from.Z));
            soft[i] = bodies[i] with { Z = MathF.Min(bodies[i].Z, distance - radius) };
        }
        var steps = Math.Clamp((int)MathF.Ceiling(way.Length() / (radius * 0.8f)), 1, 256);
        var at = from;
        for (var i = 0; i < steps; i++)
        {
            var before = at;
            at += way / steps;
            foreach (var body in soft) Sidestep(ref at, way / steps, body, radius);
            var hasRoom = PushFree(ref at, radius, closed, soft);
            if (!hasRoom && ShouldStay(before, at, radius, closed, soft)) at = before;
        }
        return at;
    }

    /// <summary>Whether somebody for whom there is no room stays where he was.</summary>
    bool ShouldStay(Vector3 before, Vector3 now, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        if (Fits(before, bodies)) return true;
        // Others may stand so close that he can't but touch them; but nobody is pushed into a wall.
        if (Fits(before, []) && !Fits(now, [])) return true;
        return IsWalkable(before, closed) && !IsWalkable(now, closed);

        bool Fits(Vector3 place, ReadOnlySpan<Vector3> others) => !PushOut(ref place, radius, closed, others);
    }

    /// <summary>The nearest place where somebody touches neither walls nor others; the place itself if there is none near.</summary>
    /// <param name="bodies">The others: x, z and the radius.</param>
    public Vector3 Free(Vector3 place, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        const int Directions = 16, Rings = 8;
        const float Apart = 0.25f;
        var at = IsWalkable(place, closed) ? place : FindNearestWalkable(place, closed);
        var start = at;
        var hasRoom = PushFree(ref at, radius, closed, bodies);
        if (hasRoom && IsWalkable(at, closed)) return at;
        // Between several he finds no way out like that.
        for (var i = Directions; i < Directions * (Rings + 1); i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Directions);
            at = start + new Vector3(sin, 0, cos) * (i / Directions * Apart);
            if (IsWalkable(at, closed) && !PushOut(ref at, radius, closed, bodies)) return at;
        }
        return start;
    }

    /// <summary>
    /// Who runs into the middle of another slides past him as if he had met him at the side: on his own right, unless he is clearly on the
    /// left. So two who run at each other pass like people, and those who see them a little elsewhere see them pass on the same side.
    /// </summary>
    static void Sidestep(ref Vector3 at, Vector3 step, Vector3 body, float radius)
    {
        const float Sideways = 0.6f, ClearlyLeft = -0.3f;
        var to = new Vector3(body.X - at.X, 0, body.Y - at.Z);
        var distance = to.Length();
        if (distance >= radius + body.Z || distance < 0.00001f || Vector3.Dot(to, step) <= 0) return;
        var right = new Vector3(to.Z, 0, -to.X) / distance;
        var along = Vector3.Dot(step, right);
        var least = Sideways * step.Length();
        var isClearlyLeft = along < ClearlyLeft * step.Length();
        if (MathF.Abs(along) < least) at += right * ((isClearlyLeft ? -least : least) - along);
    }

    /// <summary>Pushes somebody out of all that he touches. In a corner the push of one wall leads into the other.</summary>
    /// <returns>Whether there is room for him.</returns>
    bool PushFree(ref Vector3 at, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        for (var pushes = 0; pushes < 4; pushes++)
            if (!PushOut(ref at, radius, closed, bodies)) return true;
        return false;
    }

    /// <returns>Whether he touched anything.</returns>
    bool PushOut(ref Vector3 at, float radius, uint closed, ReadOnlySpan<Vector3> bodies)
    {
        var pushed = false;
        foreach (var solid in solidsByCell[Column(at.X), Row(at.Z)] ?? []) pushed |= PushFrom(ref at, solid, radius);
        if (closed != 0)
        {
            var (x, z) = (GameMap.ToCell(at.X), GameMap.ToCell(at.Z));
            for (var i = x - 1; i <= x + 1; i++)
                for (var j = z - 1; j <= z + 1; j++)
                    if (IsClosed(i, j, closed)) pushed |= PushFrom(ref at, new(i, j, 0.5f, 0.5f, 0), radius);
        }
        foreach (var body in bodies) pushed |= PushFrom(ref at, new(body.X, body.Y, 0, 0, body.Z), radius);
        return pushed;
    }

    static bool PushFrom(ref Vector3 at, in Solid solid, float radius)
    {
        var (dx, dz) = (at.X - solid.X, at.Z - solid.Z);
        var outX = dx - Math.Clamp(dx, -solid.HalfX, solid.HalfX);
        var outZ = dz - Math.Clamp(dz, -solid.HalfZ, solid.HalfZ);
        var reach = radius + solid.Radius;
        var distance = MathF.Sqrt(outX * outX + outZ * outZ);
        if (distance >= reach) return false;
        if (distance > 0.00001f)
        {
            var push = (reach - distance + ContactGap) / distance;
            at += new Vector3(outX * push, 0, outZ * push);
            return true;
        }
        // The middle is inside: out by the nearest side.
        var (left, down) = (solid.HalfX - MathF.Abs(dx), solid.HalfZ - MathF.Abs(dz));
        if (left <= down) at.X = solid.X + (dx < 0 ? -1 : 1) * (solid.HalfX + reach + ContactGap);
        else at.Z = solid.Z + (dz < 0 ? -1 : 1) * (solid.HalfZ + reach + ContactGap);
        return true;
    }

    bool IsClosed(int x, int z, uint closed)
    {
        var area = map.GetNavArea(x, z);
        return area is >= 0 and < 32 && (closed >> area & 1) != 0;
    }

    /// <summary>Whether somebody without extent can stand there.</summary>
    /// <param name="except">The number of an entity that doesn't count; 0 for none.</param>
    public bool IsWalkable(Vector3 place, uint closed, int except = 0) =>
        map.TileAt(place) != null && !IsClosed(GameMap.ToCell(place.X), GameMap.ToCell(place.Z), closed) && !IsSolid(place, except);

    bool IsSolid(Vector3 place, int except)
    {
        foreach (var solid in solidsByCell[Column(place.X), Row(place.Z)] ?? [])
        {
            if (except != 0 && solid.Id == except) continue;
            var (dx, dz) = (MathF.Abs(place.X - solid.X), MathF.Abs(place.Z - solid.Z));
            var isIn = solid.Radius > 0 ? dx * dx + dz * dz < solid.Radius * solid.Radius : dx < solid.HalfX && dz < solid.HalfZ;
            if (isIn) return true;
        }
        return false;
    }

    /// <summary>The nearest place that can be stood on; the place itself when it can.</summary>
    public Vector3 FindNearestWalkable(Vector3 to, uint closed)
    {
        if (IsWalkable(to, closed)) return to;
        var (best, nearest) = (to, float.MaxValue);
        for (var x = map.MinX; x < map.MinX + map.Width; x++)
            for (var z = map.MinZ; z < map.MinZ + map.Depth; z++)
            {
                if (!IsWalkable(new Vector3(x, 0, z), closed)) continue;
                var place = new Vector3(Math.Clamp(to.X, x - 0.49f, x + 0.49f), to.Y, Math.Clamp(to.Z, z - 0.49f, z + 0.49f));
                // Something may stand in a part of the cell.
                if (!IsWalkable(place, closed)) place = new Vector3(x, to.Y, z);
                var distance = (place - to).LengthSquared();
                if (distance < nearest) (best, nearest) = (place, distance);
            }
        return best;
    }

    /// <summary>How far the way is free in a direction; none when nothing stands within the length.</summary>
    /// <param name="except">The number of an entity that isn't in the way; 0 for none.</param>
    public float? Raycast(Vector3 from, Vector3 direction, float length, uint closed, int except = 0)
    {
        const float Step = 0.05f;
        // Farther on there is no map, nor a way that leads anywhere.
        length = MathF.Min(length, map.Width + map.Depth);
        for (var distance = 0f; distance <= length; distance += Step)
            if (!IsWalkable(from + direction * distance, closed, except)) return distance;
        return null;
    }
}
