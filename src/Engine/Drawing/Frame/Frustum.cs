/*
 * Tests boxes against planes taken from a matrix; a box passes unless it lies wholly behind one
 * plane, so some unseen boxes near corners pass too.
 */
using System.Numerics;

namespace Engine;

/// <summary>The part of space that a camera sees, bounded by six planes.</summary>
readonly struct Frustum
{
    readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 m)
    {
        // Vectors multiply from the left, so each clip coordinate is a dot product with a column.
        var rows = Matrix4x4.Transpose(m);
        var (x, y, z, w) = (rows.X, rows.Y, rows.Z, rows.W);
        (left, right) = (w + x, w - x);
        (bottom, top) = (w + y, w - y);
        (near, far) = (z, w - z);
    }

    public bool Sees(in Bounds box)
    {
        var (centre, half) = (box.Centre, box.Size / 2);
        return Reaches(left, centre, half) && Reaches(right, centre, half) && Reaches(bottom, centre, half)
            && Reaches(top, centre, half) && Reaches(near, centre, half) && Reaches(far, centre, half);
    }

    /// <summary>
    /// Tests the corner farthest along the normal; only the sign matters, so planes stay
    /// unnormalised.
    /// </summary>
    static bool Reaches(Vector4 plane, Vector3 centre, Vector3 half) =>
        plane.X * centre.X + plane.Y * centre.Y + plane.Z * centre.Z + plane.W
        + MathF.Abs(plane.X) * half.X + MathF.Abs(plane.Y) * half.Y + MathF.Abs(plane.Z) * half.Z >= 0;
}
