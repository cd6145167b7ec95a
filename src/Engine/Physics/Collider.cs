using System.Numerics;

namespace Engine;

/// <summary>The solid shape of an object. Rays hit it; with <see cref="Trigger"/> it only notices who comes in.</summary>
public abstract class Collider : Component
{
    static readonly List<Collider> live = [];

    /// <summary>The middle, seen from the object.</summary>
    public Vector3 Centre;

    /// <summary>Whether things pass through, and are noticed.</summary>
    public bool Trigger;

    internal static List<Collider> Live => live;

    public abstract Bounds WorldBounds { get; }

    protected internal override void WhenEnabled() => live.Add(this);

    protected internal override void WhenDisabled()
    {
        live.Remove(this);
        Contacts.Forget(this);
    }

    /// <summary>Where a ray enters the shape; a ray that begins inside doesn't hit.</summary>
    internal abstract float? Hit(in Ray ray, out Vector3 normal);

    /// <summary>The point of the shape that is nearest to another point.</summary>
    internal abstract Vector3 ClosestPoint(Vector3 point);
}

/// <summary>A box, turned and stretched with its object.</summary>
public sealed class BoxCollider : Collider
{
    public Vector3 Size = Vector3.One;

    public override Bounds WorldBounds => new Bounds(Centre - Size / 2, Centre + Size / 2).Transform(Obj.Matrix);

    internal override float? Hit(in Ray ray, out Vector3 normal)
    {
        normal = default;
        if (!Matrix4x4.Invert(Obj.Matrix, out var back)) return null;
        var from = Vector3.Transform(ray.Origin, back) - Centre;
        var way = Vector3.TransformNormal(ray.Direction, back);
        var (enter, leave) = (float.MinValue, float.MaxValue);
        Vector3 face = default;
        for (var axis = 0; axis < 3; axis++)
        {
            var half = Size[axis] / 2;
            if (MathF.Abs(way[axis]) < 1e-7f)
            {
                if (MathF.Abs(from[axis]) > half) return null;
                continue;
            }
            var (near, far) = ((-half - from[axis]) / way[axis], (half - from[axis]) / way[axis]);
            if (near > far) (near, far) = (far, near);
            if (near > enter)
            {
                enter = near;
                face = default;
                face[axis] = -MathF.Sign(way[axis]);
            }
            leave = MathF.Min(leave, far);
        }
        if (enter > leave || enter < 0) return null;
        normal = Vector3.Normalize(Vector3.TransformNormal(face, Obj.Matrix));
        return enter;
    }

    internal override Vector3 ClosestPoint(Vector3 point) =>
        Obj.ToWorld(Vector3.Clamp(Obj.ToLocal(point), Centre - Size / 2, Centre + Size / 2));
}

/// <summary>An upright cylinder with round ends; a ball when it is no higher than wide.</summary>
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
            var middle = Obj.ToWorld(Centre);
            return (middle - new Vector3(0, half, 0), middle + new Vector3(0, half, 0));
        }
    }

    public override Bounds WorldBounds => Bounds.None.With(Axis.Low).With(Axis.High).Grow(WorldRadius);

    internal override float? Hit(in Ray ray, out Vector3 normal)
    {
        normal = default;
        var (low, high) = Axis;
        var best = HitSide(ray, low, high);
        // The balls at both ends.
        foreach (var ball in (ReadOnlySpan<Vector3>)[low, high])
        {
            var from = ray.Origin - ball;
            var end = Enter(1, Vector3.Dot(from, ray.Direction), Vector3.Dot(from, from) - WorldRadius * WorldRadius);
            if (best == null || end < best) best = end;
        }
        if (best is not { } distance) return null;
        var at = ray.At(distance);
        normal = Vector3.Normalize(at - at with { X = low.X, Z = low.Z, Y = Math.Clamp(at.Y, low.Y, high.Y) });
        return distance;
    }

    float? HitSide(in Ray ray, Vector3 low, Vector3 high)
    {
        var from = new Vector2(ray.Origin.X - low.X, ray.Origin.Z - low.Z);
        var way = new Vector2(ray.Direction.X, ray.Direction.Z);
        var side = Enter(Vector2.Dot(way, way), Vector2.Dot(from, way), Vector2.Dot(from, from) - WorldRadius * WorldRadius);
        if (side is not { } distance) return null;
        var y = ray.At(distance).Y;
        return y >= low.Y && y <= high.Y ? distance : null;
    }

    /// <summary>Where a ray enters a ball or cylinder: the lesser solution of at² + 2bt + c = 0, unless that lies behind it.</summary>
    static float? Enter(float a, float b, float c)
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
        var core = low with { Y = Math.Clamp(point.Y, low.Y, high.Y) };
        var way = point - core;
        return way.Length() <= WorldRadius ? point : core + Vector3.Normalize(way) * WorldRadius;
    }
}
