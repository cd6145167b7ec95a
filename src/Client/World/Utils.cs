using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Places and directions in the world of a match. Its parts for particles and lists are beside who uses them.</summary>
public static partial class Utils
{
    public static float sqrMagnitude2D(Vector3 v) => v.X * v.X + v.Z * v.Z;
    public static float Magnitude2D(Vector3 v) => MathF.Sqrt(sqrMagnitude2D(v));

    /// <summary>The point of the ground below or above a place.</summary>
    public static Vector3 ToGround(Vector3 pos) => pos with { Y = MeManager.MainGame?.Info.GroundHeight ?? 0 };

    /// <summary>The rotation that looks along a direction; none for one too short.</summary>
    public static Quaternion DirToRotation(Vector3 dir, bool ignorePitch)
    {
        if (ignorePitch) dir.Y = 0;
        return Vector3Equal(dir, Vector3.Zero) ? Quaternion.Identity : Space.LookAlong(dir);
    }

    public static bool Vector3Equal(Vector3 a, Vector3 b) =>
        FloatEqual(a.X, b.X, Const.Epsilon) && FloatEqual(a.Y, b.Y, Const.Epsilon) && FloatEqual(a.Z, b.Z, Const.Epsilon);

    public static bool FloatEqual(float f1, float f2, float precision) => MathF.Abs(f1 - f2) < precision;
}
