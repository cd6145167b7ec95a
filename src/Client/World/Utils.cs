using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>
/// Helpers for positions and directions in a match. The parts for particles and lists are next to the code that uses them.
/// </summary>
public static partial class Utils
{
    public static float sqrMagnitude2D(Vector3 v) => v.X * v.X + v.Z * v.Z;
    public static float Magnitude2D(Vector3 v) => MathF.Sqrt(sqrMagnitude2D(v));

    /// <summary>Returns the point on the ground below or above a position.</summary>
    public static Vector3 ToGround(Vector3 pos) => pos with { Y = MeManager.MainGame?.Info.GroundHeight ?? 0 };

    /// <summary>Returns the rotation that faces in a direction, or no rotation if the direction is too short.</summary>
    public static Quaternion DirToRotation(Vector3 dir, bool ignorePitch)
    {
        if (ignorePitch) dir.Y = 0;
        return Vector3Equal(dir, Vector3.Zero) ? Quaternion.Identity : Space.LookAlong(dir);
    }

    public static bool Vector3Equal(Vector3 a, Vector3 b) =>
        FloatEqual(a.X, b.X, Const.Epsilon) && FloatEqual(a.Y, b.Y, Const.Epsilon) && FloatEqual(a.Z, b.Z, Const.Epsilon);

    public static bool FloatEqual(float f1, float f2, float precision) => MathF.Abs(f1 - f2) < precision;
}
