using System.Numerics;
using Base;

namespace Common;

/// <summary>Hit tests on the ground plane, for shapes and for moving objects. All targets are circles.</summary>
public static class CollisionMath
{
    /// <summary>Whether a shape touches a target.</summary>
    /// <param name="position">
    /// The position of the shape's owner. The shape's x axis points to the owner's right, and its y axis points forward.
    /// </param>
    /// <param name="radius">The radius of the target.</param>
    public static bool Overlaps(PhyInfo? shape, Vector3 position, Quaternion rotation, float scale, Vector3 target, float radius)
    {
        var offset = Vector3.Transform(target - position, Quaternion.Conjugate(Space.NormalizeOrIdentity(rotation)));
        var point = new Vector2(offset.X, offset.Z) / scale;
        radius /= scale;
        return shape switch
        {
            PhyCircleInfo circle => Vector2.Distance(point, circle.Center) <= circle.Radius + radius,
            PhyRectInfo box => Overlaps(box, point, radius),
            PhyPolygonInfo { Vecties: { Length: > 0 } corners } => Overlaps(corners, point, radius),
            _ => false,
        };
    }

    /// <summary>
    /// Returns where on a straight path a moving object comes closest to a target, as a fraction of the path, or null if it misses the
    /// target.
    /// </summary>
    /// <param name="radius">The sum of both radii.</param>
    public static float? Sweep(Vector3 from, Vector3 to, Vector3 target, float radius)
    {
        Vector2 path = new(to.X - from.X, to.Z - from.Z), offset = new(target.X - from.X, target.Z - from.Z);
        var length = path.LengthSquared();
        var fraction = length < 1e-9f ? 0 : Math.Clamp(Vector2.Dot(offset, path) / length, 0, 1);
        return Vector2.Distance(offset, path * fraction) <= radius ? fraction : null;
    }

    static bool Overlaps(PhyRectInfo box, Vector2 point, float radius)
    {
        var (sin, cos) = MathF.SinCos(box.Angle * MathF.PI / 180);
        var offset = point - box.Center;
        var local = new Vector2(offset.X * cos - offset.Y * sin, offset.X * sin + offset.Y * cos);
        return Vector2.Distance(local, Vector2.Clamp(local, new(-box.Hx, -box.Hy), new(box.Hx, box.Hy))) <= radius;
    }

    static bool Overlaps(Vector2[] corners, Vector2 point, float radius)
    {
        var isInside = false;
        for (var (i, j) = (0, corners.Length - 1); i < corners.Length; j = i++)
        {
            var (a, b) = (corners[i], corners[j]);
            var isBetween = a.Y > point.Y != b.Y > point.Y;
            if (isBetween && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X) isInside = !isInside;
            var edge = b - a;
            var t = edge == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(point - a, edge) / edge.LengthSquared(), 0, 1);
            if (Vector2.Distance(point, a + edge * t) <= radius) return true;
        }
        return isInside;
    }
}
