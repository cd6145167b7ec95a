using System.Numerics;
using Base;

namespace Common;

/// <summary>
/// Who is touched: by a shape that lies on the ground, or by something on its way. Everybody is a circle, seen from above.
/// </summary>
public static class CollisionMath
{
    /// <summary>Whether a shape touches somebody.</summary>
    /// <param name="place">Where whoever has the shape stands. Its x points to his right, its y ahead.</param>
    /// <param name="radius">How wide the other one is.</param>
    public static bool Overlaps(PhyInfo? shape, Vector3 place, Quaternion look, float scale, Vector3 other, float radius)
    {
        var way = Vector3.Transform(other - place, Quaternion.Conjugate(Space.NormalizeOrIdentity(look)));
        var at = new Vector2(way.X, way.Z) / scale;
        radius /= scale;
        return shape switch
        {
            PhyCircleInfo circle => Vector2.Distance(at, circle.Center) <= circle.Radius + radius,
            PhyRectInfo box => Overlaps(box, at, radius),
            PhyPolygonInfo { Vecties: { Length: > 0 } corners } => Overlaps(corners, at, radius),
            _ => false,
        };
    }

    /// <summary>How far along a straight way something meets somebody, as a share of it; none when it passes him.</summary>
    /// <param name="radius">How wide both are together.</param>
    public static float? Sweep(Vector3 from, Vector3 to, Vector3 other, float radius)
    {
        Vector2 way = new(to.X - from.X, to.Z - from.Z), off = new(other.X - from.X, other.Z - from.Z);
        var length = way.LengthSquared();
        var share = length < 1e-9f ? 0 : Math.Clamp(Vector2.Dot(off, way) / length, 0, 1);
        return Vector2.Distance(off, way * share) <= radius ? share : null;
    }

    static bool Overlaps(PhyRectInfo box, Vector2 at, float radius)
    {
        var (sin, cos) = MathF.SinCos(box.Angle * MathF.PI / 180);
        var off = at - box.Center;
        var own = new Vector2(off.X * cos - off.Y * sin, off.X * sin + off.Y * cos);
        return Vector2.Distance(own, Vector2.Clamp(own, new(-box.Hx, -box.Hy), new(box.Hx, box.Hy))) <= radius;
    }

    static bool Overlaps(Vector2[] corners, Vector2 at, float radius)
    {
        var isInside = false;
        for (var (i, j) = (0, corners.Length - 1); i < corners.Length; j = i++)
        {
            var (a, b) = (corners[i], corners[j]);
            var isBetween = a.Y > at.Y != b.Y > at.Y;
            if (isBetween && at.X < (b.X - a.X) * (at.Y - a.Y) / (b.Y - a.Y) + a.X) isInside = !isInside;
            var edge = b - a;
            var share = edge == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(at - a, edge) / edge.LengthSquared(), 0, 1);
            if (Vector2.Distance(at, a + edge * share) <= radius) return true;
        }
        return isInside;
    }
}
