/*
 * Tests rays and finds nearest points in the object's local space, where the box lies along the
 * axes, then converts results back to world space.
 */
using System.Numerics;

namespace Engine;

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
        // The direction keeps its scaled length, so a distance along the local ray is also valid
        // along the world ray.
        var direction = Vector3.TransformNormal(ray.Direction, inverse);
        var (enter, exit) = (float.MinValue, float.MaxValue);
        Vector3 face = default;
        for (var axis = 0; axis < 3; axis++)
        {
            var half = Size[axis] / 2;
            // A ray parallel to these two faces misses unless it starts between them.
            if (MathF.Abs(direction[axis]) < 1e-7f)
            {
                if (MathF.Abs(origin[axis]) > half) return null;
                continue;
            }
            var (near, far) = ((-half - origin[axis]) / direction[axis], (half - origin[axis]) / direction[axis]);
            if (near > far) (near, far) = (far, near);
            // The latest entry over the three axes is where the ray meets the box, and its axis
            // gives the face.
            if (near > enter)
            {
                enter = near;
                face = default;
                face[axis] = -MathF.Sign(direction[axis]);
            }
            exit = MathF.Min(exit, far);
        }
        // A negative entry means that the ray starts inside the box or beyond it.
        if (enter > exit || enter < 0) return null;
        normal = Vector3.Normalize(Vector3.TransformNormal(face, Obj.Matrix));
        return enter;
    }

    internal override Vector3 ClosestPoint(Vector3 point) =>
        Obj.ToWorld(Vector3.Clamp(Obj.ToLocal(point), Centre - Size / 2, Centre + Size / 2));
}
