using System.Numerics;

namespace Common;

/// <summary>
/// Maths helpers for the game's rules. Methods with 2D in their names work on the ground plane, using the x and z of 3D vectors, unless
/// they take 2D vectors.
/// </summary>
public static partial class MathUtils
{
    /// <summary>
    /// Limits a value to a range. Unlike <see cref="Math.Clamp(int, int, int)"/>, it takes the limits first and accepts a max below min.
    /// </summary>
    public static int Clamp(int min, int max, int value) => Math.Max(min, Math.Min(max, value));

    public static float Clamp(float min, float max, float value) => MathF.Max(min, MathF.Min(max, value));

    public static float Lerp(float start, float end, float t) => (end - start) * Clamp(0, 1, t) + start;

    /// <summary>Returns a point on the ground at a distance from a position, in a random direction.</summary>
    public static Vector3 GetRandomPos(Vector3 position, float dist)
    {
        var (sin, cos) = MathF.SinCos(RandomUtils.Range(0, MathF.Tau));
        return position + new Vector3(sin * dist, 0, cos * dist);
    }

    public static Vector3 GetRandomPos(Vector3 position, float minDist, float maxDist) =>
        GetRandomPos(position, RandomUtils.Range(minDist, maxDist));

    /// <summary>
    /// Returns the fraction of a distance covered after a fraction of the time by something that accelerates evenly, keeps its speed and
    /// slows down evenly. Half of <paramref name="smoothPart"/> is spent on accelerating, the other half on slowing down.
    /// </summary>
    public static float SmoothPercent(float percent, float smoothPart)
    {
        smoothPart = Clamp(0, 1, smoothPart);
        return smoothPart == 0 ? Clamp(0, 1, percent) : SmoothPercent(percent, smoothPart / 2, smoothPart / 2);
    }

    /// <summary>The same with separate fractions of the time for accelerating and slowing down. Both must be above 0.</summary>
    public static float SmoothPercent(float percent, float t1, float t2)
    {
        percent = Clamp(0, 1, percent);
        t1 = Clamp(0, 1, t1);
        t2 = Clamp(0, 1 - t1, t2);
        var speed = 1 / (1 - t1 / 2 - t2 / 2);
        if (percent <= t1) return percent * percent * speed / t1 / 2;
        if (percent <= 1 - t2) return (percent - t1) * speed + t1 * speed / 2;
        var slowing = percent - (1 - t2);
        return (1 - t1 - t2) * speed + t1 * speed / 2 + slowing * speed - slowing * slowing * speed / t2 / 2;
    }

    /// <summary>Whether all components are finite. Logs an error if they aren't.</summary>
    public static bool IsValid(Vector3 vector)
    {
        var isValid = float.IsFinite(vector.X) && float.IsFinite(vector.Y) && float.IsFinite(vector.Z);
        if (!isValid) LogUtils.Error($"Vector3 not valid: {vector}");
        return isValid;
    }

    /// <summary>Whether all components are finite. Logs an error if they aren't.</summary>
    public static bool IsValid(Quaternion rotation)
    {
        var isValid = float.IsFinite(rotation.X) && float.IsFinite(rotation.Y) && float.IsFinite(rotation.Z) && float.IsFinite(rotation.W);
        if (!isValid) LogUtils.Error($"Quaternion not valid: {rotation}");
        return isValid;
    }

    public static float Cross2D(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;

    /// <summary>
    /// Whether the segment from p1 to p2 crosses the segment from p3 to p4, and where (p0). Touching p3 counts as crossing. Touching p4
    /// only counts with <paramref name="crossP4"/>, so that a corner of an outline isn't counted twice.
    /// </summary>
    public static bool SegmentCross2D(Vector3 p1, Vector3 p2, Vector3 p3, Vector3 p4, out Vector3 p0, bool crossP4)
    {
        p0 = default;
        // On which side of the other segment each point is; 0 if it is in line with it.
        var side3 = Cross2D(p1 - p3, p2 - p3);
        var side4 = Cross2D(p1 - p4, p2 - p4);
        if (side3 * side4 > 0) return false;
        var side1 = Cross2D(p3 - p1, p4 - p1);
        var side2 = side3 + side1 - side4;
        if (side1 * side2 > 0) return false;
        if (side4 == 0 && (side3 == 0 || !crossP4)) return false;

        if (side3 == 0) p0 = p3;
        else if (side4 == 0) p0 = p4;
        else if (side1 == 0) p0 = p1;
        else if (side2 == 0) p0 = p2;
        else p0 = p1 + (p2 - p1) * side1 / (side4 - side3);
        return true;
    }

    /// <summary>
    /// Whether a point is inside or on the edge of a convex polygon, whose corners must be in clockwise order seen from above.
    /// </summary>
    public static bool PointInsidePolygon(ReadOnlySpan<Vector3> polygon, Vector3 point)
    {
        for (var i = 0; i < polygon.Length; i++)
        {
            var next = polygon[(i + 1) % polygon.Length];
            if (Cross2D(polygon[i] - next, point - next) < 0) return false;
        }
        return true;
    }
}
