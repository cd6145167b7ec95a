using System.Numerics;

namespace Engine;

/// <summary>The part of space that a camera sees, as the planes round it.</summary>
readonly struct Frustum
{
    readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 m)
    {
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42), z = new(m.M13, m.M23, m.M33, m.M43), w = new(m.M14, m.M24, m.M34, m.M44);
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, z, w - z);
    }

    public bool Sees(in Bounds box)
    {
        var (centre, half) = (box.Centre, box.Size / 2);
        return Reaches(left, centre, half) && Reaches(right, centre, half) && Reaches(bottom, centre, half)
            && Reaches(top, centre, half) && Reaches(near, centre, half) && Reaches(far, centre, half);
    }

    static bool Reaches(Vector4 plane, Vector3 centre, Vector3 half) =>
        plane.X * centre.X + plane.Y * centre.Y + plane.Z * centre.Z + plane.W
        + MathF.Abs(plane.X) * half.X + MathF.Abs(plane.Y) * half.Y + MathF.Abs(plane.Z) * half.Z >= 0;
}
