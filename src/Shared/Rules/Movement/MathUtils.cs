using System.Numerics;

namespace Common;

/// <summary>
/// Small arithmetic of the rules. Whatever is called 2D works on the ground, with the x and z of its vectors, unless
/// it takes 2D vectors.
/// </summary>
public static partial class MathUtils
{
    /// <summary>The value, but not below min and not above max.</summary>
    public static int Clamp(int min, int max, int value) => Math.Max(min, Math.Min(max, value));

    public static float Clamp(float min, float max, float value) => MathF.Max(min, MathF.Min(max, value));

    public static float Lerp(float start, float end, float t) => (end - start) * Clamp(0, 1, t) + start;

    /// <summary>A point on the ground at a distance, in a random direction.</summary>
    public static Vector3 GetRandomPos(Vector3 position, float dist)
    {
        var (sin, cos) = MathF.SinCos(RandomUtils.Range(0, MathF.Tau));
        return position + new Vector3(sin * dist, 0, cos * dist);
    }

    public static Vector3 GetRandomPos(Vector3 position, float minDist, float maxDist) =>
        GetRandomPos(position, RandomUtils.Range(minDist, maxDist));

    /// <summary>
    /// The way covered after a share of the time by something that speeds up evenly, keeps its speed and slows down
    /// evenly. Half of <paramref name="smoothPart"/> is spent on each change of speed.
    /// </summary>
    public static float SmoothPercent(float percent, float smoothPart)
    {
        smoothPart = Clamp(0, 1, smoothPart);
        return smoothPart == 0 ? Clamp(0, 1, percent) : SmoothPercent(percent, smoothPart / 2, smoothPart / 2);
    }

    /// <summary>The same with times of its own for speeding up and slowing down; both must be above 0.</summary>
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

    /// <summary>Whether all parts are numbers; if not, it is logged.</summary>
    public static bool IsValid(Vector3 vector)
    {
        if (float.IsFinite(vector.X) && float.IsFinite(vector.Y) && float.IsFinite(vector.Z)) return true;
        LogUtils.Error($"Vector3 not valid: {vector}");
        return false;
    }

    /// <summary>Whether all parts are numbers; if not, it is logged.</summary>
    public static bool IsValid(Quaternion rotation)
    {
        if (float.IsFinite(rotation.X) && float.IsFinite(rotation.Y) && float.IsFinite(rotation.Z) && float.IsFinite(rotation.W)) return true;
        LogUtils.Error($"Quaternion not valid: {rotation}");
        return false;
    }

    public static float Cross2D(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;

    /// <summary>
    /// Whether and where the way from p1 to p2 crosses that from p3 to p4. Touching p3 counts, touching p4 only with
    /// <paramref name="crossP4"/>, so that a corner of an outline is met once.
    /// </summary>
    public static bool SegmentCross2D(Vector3 p1, Vector3 p2, Vector3 p3, Vector3 p4, out Vector3 p0, bool crossP4)
    {
        p0 = default;
        var a = Cross2D(p1 - p3, p2 - p3);
        var b = Cross2D(p1 - p4, p2 - p4);
        if (a * b > 0) return false;
        var c = Cross2D(p3 - p1, p4 - p1);
        var e = a + c - b;
        if (c * e > 0 || a == 0 && b == 0 || a != 0 && b == 0 && !crossP4) return false;
        p0 = a == 0 ? p3 : b == 0 ? p4 : c == 0 ? p1 : e != 0 ? p1 + (p2 - p1) * c / (b - a) : p2;
        return true;
    }

    /// <summary>Whether a point lies in or on the edge of a convex polygon whose corners run clockwise, seen from above.</summary>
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
