using System.Numerics;

namespace Engine;

/// <summary>The shape of an object for rays and contacts. It is solid unless <see cref="Trigger"/> is set.</summary>
public abstract class Collider : Component
{
    static readonly List<Collider> enabledColliders = [];

    /// <summary>Centre of the shape in the object's local space.</summary>
    public Vector3 Centre;

    /// <summary>Whether other objects pass through the shape and only the contact is reported.</summary>
    public bool Trigger;

    internal static List<Collider> All => enabledColliders;

    public abstract Bounds WorldBounds { get; }

    protected internal override void WhenEnabled() => enabledColliders.Add(this);

    protected internal override void WhenDisabled()
    {
        enabledColliders.Remove(this);
        Contacts.Forget(this);
    }

    /// <summary>Returns the distance at which a ray enters the shape, or null. A ray that starts inside doesn't hit.</summary>
    internal abstract float? Hit(in Ray ray, out Vector3 normal);

    /// <summary>Returns the point of the shape that is nearest to another point.</summary>
    internal abstract Vector3 ClosestPoint(Vector3 point);
}

/// <summary>A box that is rotated and scaled with its object.</summary>
public sealed class BoxCollider : Collider
{
    public Vector3 Size = Vector3.One;

    public override Bounds WorldBounds => new Bounds(Centre - Size / 2, Centre + Size / 2).Transform(Obj.Matrix);

    internal override float? Hit(in Ray ray, out Vector3 normal)
    {
        normal = default;
        if (!Matrix4x4.Invert(Obj.Matrix, out var inverse)) return null;
        var origin = Vector3.Transform(ray.Origin, inverse) - Centre;
        var direction = Vector3.TransformNormal(ray.Direction, inverse);
        var (enter, exit) = (float.MinValue, float.MaxValue);
        Vector3 face = default;
        for (var axis = 0; axis < 3; axis++)
        {
            var half = Size[axis] / 2;
            if (MathF.Abs(direction[axis]) < 1e-7f)
            {
                if (MathF.Abs(origin[axis]) > half) return null;
                continue;
            }
            var (near, far) = ((-half - origin[axis]) / direction[axis], (half - origin[axis]) / direction[axis]);
            if (near > far) (near, far) = (far, near);
            if (near > enter)
            {
                enter = near;
                face = default;
                face[axis] = -MathF.Sign(direction[axis]);
            }
            exit = MathF.Min(exit, far);
        }
        if (enter > exit || enter < 0) return null;
        normal = Vector3.Normalize(Vector3.TransformNormal(face, Obj.Matrix));
        return enter;
    }

    internal override Vector3 ClosestPoint(Vector3 point) =>
        Obj.ToWorld(Vector3.Clamp(Obj.ToLocal(point), Centre - Size / 2, Centre + Size / 2));
}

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
