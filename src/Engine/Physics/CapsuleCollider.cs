using System.Numerics;

namespace Engine;

/// <summary>An upright cylinder with round ends; a sphere if it is no higher than wide.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius = 0.5f, Height = 1;

    float Scale => MathF.Max(MathF.Abs(Obj.WorldScale.X), MathF.Abs(Obj.WorldScale.Z));
    float WorldRadius => Radius * Scale;

    (Vector3 Low, Vector3 High) Axis
    {
        get
        {
            var half = MathF.Max(Height / 2 * MathF.Abs(Obj.WorldScale.Y) - WorldRadius, 0);
            var centre = Obj.ToWorld(Centre);
            return (centre - new Vector3(0, half, 0), centre + new Vector3(0, half, 0));
        }
    }

    public override Bounds WorldBounds => Bounds.None.With(Axis.Low).With(Axis.High).Grow(WorldRadius);

    internal override float? Hit(in Ray ray, out Vector3 normal)
    {
        normal = default;
        if (ClosestPoint(ray.Origin) == ray.Origin) return null;
        var (low, high) = Axis;
        var best = HitSide(ray, low, high);
        // The spheres at both ends.
        foreach (var sphere in (ReadOnlySpan<Vector3>)[low, high])
        {
            var offset = ray.Origin - sphere;
            var end = GetEntryDistance(1, Vector3.Dot(offset, ray.Direction), Vector3.Dot(offset, offset) - WorldRadius * WorldRadius);
            if (best == null || end < best) best = end;
        }
        if (best is not { } distance) return null;
        var point = ray.At(distance);
        normal = Vector3.Normalize(point - point with { X = low.X, Z = low.Z, Y = Math.Clamp(point.Y, low.Y, high.Y) });
        return distance;
    }

    float? HitSide(in Ray ray, Vector3 low, Vector3 high)
    {
        var start = new Vector2(ray.Origin.X - low.X, ray.Origin.Z - low.Z);
        var direction = new Vector2(ray.Direction.X, ray.Direction.Z);
        var side = GetEntryDistance(
            Vector2.Dot(direction, direction), Vector2.Dot(start, direction), Vector2.Dot(start, start) - WorldRadius * WorldRadius);
        if (side is not { } distance) return null;
        var y = ray.At(distance).Y;
        return y >= low.Y && y <= high.Y ? distance : null;
    }

    /// <summary>
    /// Returns the distance at which a ray enters a sphere or cylinder: the smaller solution of at² + 2bt + c = 0. Returns null if there
    /// is none, if it lies behind the start, or if the ray starts inside.
    /// </summary>
    static float? GetEntryDistance(float a, float b, float c)
    {
        if (a < 1e-9f || c < 0) return null;
        var root = b * b - a * c;
        if (root < 0) return null;
        var distance = (-b - MathF.Sqrt(root)) / a;
        return distance < 0 ? null : distance;
    }

    internal override Vector3 ClosestPoint(Vector3 point)
    {
        var (low, high) = Axis;
        var axisPoint = low with { Y = Math.Clamp(point.Y, low.Y, high.Y) };
        var offset = point - axisPoint;
        return offset.Length() <= WorldRadius ? point : axisPoint + Vector3.Normalize(offset) * WorldRadius;
    }
}
