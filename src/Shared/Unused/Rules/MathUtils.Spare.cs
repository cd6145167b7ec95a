using System.Numerics;

namespace Common;

public static partial class MathUtils
{
    public static float Dot2D(Vector3 a, Vector3 b) => a.X * b.X + a.Z * b.Z;

    /// <summary>Returns the two vectors on the ground that are perpendicular to a vector.</summary>
    public static void Vertical2d(Vector3 v, out Vector3 left, out Vector3 right)
    {
        left = new Vector3(v.Z, v.Y, -v.X);
        right = new Vector3(-v.Z, v.Y, v.X);
    }

    /// <summary>
    /// Finds the intersection of the line through p1 and p2 with the line through p3 and p4. Returns its position on each line as a
    /// fraction of the distance between the two points. The lines must not be parallel, and p3 and p4 must differ in x.
    /// </summary>
    public static void SegmentCrossSegment(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, out float t1, out float t2)
    {
        var d = p4.X - p3.X;
        var k = (p4.Y - p3.Y) / d;
        t1 = (p3.Y - p1.Y - (p3.X - p1.X) * k) / (p2.Y - p1.Y - (p2.X - p1.X) * k);
        t2 = ((p2.X - p1.X) * t1 - (p3.X - p1.X)) / d;
    }

    /// <summary>
    /// Finds the points where the line through p1 and p2 intersects a circle. Returns up to two values t, which mean the points p1 - t *
    /// (p2 - p1).
    /// </summary>
    public static void RoundCrossSegment(Vector2 centre, float r, Vector2 p1, Vector2 p2, out float[] t)
    {
        var d = p2 - p1;
        var a = Vector2.Dot(d, d);
        var b = 2 * Vector2.Dot(centre - p1, d);
        var c = Vector2.DistanceSquared(p1, centre) - r * r;
        var discriminant = b * b - 4 * a * c;
        t = discriminant switch
        {
            < 0 => [],
            0 => [-b / (2 * a)],
            _ => [(-b + MathF.Sqrt(discriminant)) / (2 * a), (-b - MathF.Sqrt(discriminant)) / (2 * a)],
        };
    }

    /// <summary>
    /// Finds the points where the outlines of two convex polygons intersect, and the edge of the first polygon for each point. If the
    /// outlines don't intersect, also returns whether the first polygon lies inside the second or encloses it.
    /// </summary>
    public static void PolCrossCol(Vector3[] polygonA, Vector3[] polygonB,
        out List<Vector3> crossList, out List<int> edgeList, out bool inside, out bool outside)
    {
        (crossList, edgeList) = ([], []);
        for (var i = 0; i < polygonA.Length; i++)
        {
            var crossingCount = 0;
            for (var j = 0; j < polygonB.Length && crossingCount < 2; j++)
            {
                if (!SegmentCross2D(polygonA[i], polygonA[(i + 1) % polygonA.Length],
                        polygonB[j], polygonB[(j + 1) % polygonB.Length], out var point, crossP4: false)) continue;
                crossList.Add(point);
                edgeList.Add(i);
                crossingCount++;
            }
        }
        inside = crossList.Count == 0 && PointInsidePolygon(polygonB, polygonA[0]);
        outside = crossList.Count == 0 && !inside && PointInsidePolygon(polygonA, polygonB[0]);
    }
}
